### What the server says, besides the texts of the page.

## Refusals

email-invalid = Podaj prawidłowy adres e-mail.
email-taken = Konto z tym adresem e-mail już istnieje. Zaloguj się.
foreign-origin = To żądanie pochodzi z innej strony.
graph-missing = Pod tym adresem nie ma wykresu.
graph-not-in-list = Tego wykresu nie ma na twojej liście.
hash-taken = Nie udało się zapisać wykresu. Spróbuj ponownie.
link-ended = Ten link wygasł lub został już użyty. Poproś o nowy.
login-wrong = Nieprawidłowy adres e-mail lub hasło.
name-invalid = Podaj imię, które ma najwyżej 100 znaków.
no-room = Na serwerze jest mało miejsca: zapisywane są tylko wykresy zalogowanych osób.
no-room-unconfirmed = Na serwerze jest mało miejsca: zapisywane są tylko wykresy osób z potwierdzonym adresem e-mail.
not-signed-in = Najpierw się zaloguj.
nothing-here = Pod tym adresem nic nie ma.
other-user = Teraz zalogowany jest ktoś inny. Nic nie zapisano.
password-short = Wybierz hasło, które ma co najmniej 8 znaków.
request-incomplete = Serwer nie mógł odczytać tego żądania. Spróbuj ponownie.
request-too-big = Ten wykres jest za duży, aby go wysłać. Mogą pomóc mniejsze obrazy.
server-error = Coś poszło nie tak na serwerze. Spróbuj później.
title-too-long = Wybierz tytuł, który ma najwyżej 140 znaków.
too-many-attempts = Za dużo prób. Poczekaj, liczba minut: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Nie udało się wczytać kalkulatora. Sprawdź połączenie z internetem.

## Windows for signing in through another site

sign-in-done = Zalogowano.
sign-in-failed = Logowanie przez { $provider } nie powiodło się. Spróbuj ponownie.
sign-in-missing = Logowanie przez { $provider } nie jest tu dostępne.
sign-in-no-email = Twoje konto nie ma potwierdzonego adresu e-mail.
window-closes = To okno zamknie się samo.

## Pages behind mailed links

confirm-email-button = To mój adres
confirm-email-done = Dziękujemy! Adres e-mail został potwierdzony.
confirm-email-title = Potwierdź adres e-mail
delete-button = Usuń moje konto
delete-done = Twoje konto zostanie usunięte.
delete-text = Przechowujemy dane przez 30 dni. Jeśli w tym czasie się zalogujesz, konto zostanie zachowane.
delete-title = Usunąć konto Lumaro?
earlier-graphs-drop = Nie, usuń je z mojej listy
earlier-graphs-keep = Tak, zachowaj je
earlier-graphs-text = Zapisano je na koncie z Twoim adresem { $email }, zanim ktokolwiek potwierdził ten adres.
earlier-graphs-title = Czy to Twoje wykresy?
new-link-done = Jeśli istnieje konto z tym adresem, link jest już w drodze.
new-link-label = Adres e-mail konta
new-link-title = Wyślij nowy link
new-password-button = Zapisz i zaloguj się
new-password-label = Nowe hasło (co najmniej 8 znaków)
new-password-title = Wybierz nowe hasło
open-calculator = Otwórz kalkulator

## Mails

mail-change-email-subject = Zmiana adresu e-mail w Lumaro
mail-change-email =
    Aby ustawić nowy adres e-mail i hasło konta Lumaro, otwórz ten link w ciągu dwóch godzin:

    { $link }

    Jeśli to nie twoja prośba, zignoruj tę wiadomość.
mail-confirm-email-subject = Potwierdź adres e-mail
mail-confirm-email =
    Ten adres podano dla konta Lumaro. Jeśli to twoje konto, potwierdź adres:

    { $link }
mail-delete-account-subject = Usunięcie konta Lumaro
mail-delete-account =
    Aby usunąć konto Lumaro, otwórz ten link w ciągu doby:

    { $link }

    Jeśli to nie twoja prośba, zignoruj tę wiadomość.
mail-feedback-subject = Opinia o kalkulatorze
mail-new-password-subject = Nowe hasło do Lumaro
mail-new-password =
    Aby wybrać nowe hasło konta Lumaro, otwórz ten link w ciągu dwóch godzin:

    { $link }

    Jeśli to nie twoja prośba, zignoruj tę wiadomość.
