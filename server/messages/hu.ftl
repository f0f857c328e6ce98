### What the server says, besides the texts of the page.

## Refusals

email-invalid = Írj be egy érvényes e-mail-címet.
email-taken = Ezzel az e-mail-címmel már van fiók. Jelentkezz be.
foreign-origin = Ez a kérés egy másik webhelyről jött.
graph-missing = Ezen a címen nincs grafikon.
graph-not-in-list = Ez a grafikon nincs a listádon.
hash-taken = A grafikont nem sikerült elmenteni. Próbáld újra.
link-ended = Ez a hivatkozás lejárt, vagy már felhasználták. Kérj újat.
login-wrong = Az e-mail-cím vagy a jelszó hibás.
name-invalid = Írj be egy legfeljebb 100 karakteres nevet.
no-room = A szerveren kevés a hely, ezért csak a bejelentkezett felhasználók grafikonjait menti el.
no-room-unconfirmed = A szerveren kevés a hely, ezért csak a megerősített e-mail-címmel rendelkező felhasználók grafikonjait menti el.
not-signed-in = Előbb jelentkezz be.
nothing-here = Ezen a címen nincs semmi.
other-user = Most már valaki más van bejelentkezve. Semmi sem lett elmentve.
password-short = Válassz legalább 8 karakteres jelszót.
request-incomplete = A szerver nem tudta elolvasni a kérést. Próbáld újra.
request-too-big = Ez a grafikon túl nagy a küldéshez. Kisebb képek segíthetnek.
server-error = Valami elromlott a szerveren. Próbáld újra később.
title-too-long = Válassz legfeljebb 140 karakteres címet.
too-many-attempts =
    { $minutes ->
        [one] Túl sok próbálkozás. Várj egy percet.
       *[other] Túl sok próbálkozás. Várj { $minutes } percet.
    }

## Where the script of the page is missing

calculator-not-loaded = A számológépet nem sikerült betölteni. Ellenőrizd az internetkapcsolatot.

## Windows for signing in through another site

sign-in-done = Sikeres bejelentkezés.
sign-in-failed = Nem sikerült bejelentkezni ezzel a fiókkal: { $provider }. Próbáld újra.
sign-in-missing = Itt nem lehet ezzel a fiókkal bejelentkezni: { $provider }.
sign-in-no-email = A fiókodnak nincs megerősített e-mail-címe.
window-closes = Ez az ablak magától bezárul.

## Pages behind mailed links

confirm-email-button = Ez az én címem
confirm-email-done = Köszönjük! Az e-mail-címed meg van erősítve.
confirm-email-title = Erősítsd meg az e-mail-címedet
delete-button = A fiókom törlése
delete-done = A fiókodat töröljük.
delete-text = Az adataidat 30 napig megőrizzük. Ha ez alatt bejelentkezel, a fiókod megmarad.
delete-title = Törlöd a Lumaro-fiókodat?
earlier-graphs-drop = Nem, kerüljenek le a listámról
earlier-graphs-keep = Igen, maradjanak
earlier-graphs-text = Egy olyan fiókba mentették őket, amelyhez a te címed tartozik ({ $email }), mielőtt bárki megerősítette volna ezt a címet.
earlier-graphs-title = A tieid ezek a grafikonok?
new-link-done = Ha tartozik fiók ehhez a címhez, a hivatkozás már úton van.
new-link-label = A fiók e-mail-címe
new-link-title = Új hivatkozás küldése
new-password-button = Mentés és bejelentkezés
new-password-label = Új jelszó (legalább 8 karakter)
new-password-title = Válassz új jelszót
open-calculator = A számológép megnyitása

## Mails

mail-change-email-subject = Módosítsd a Lumaro-fiókod e-mail-címét
mail-change-email =
    Ha új e-mail-címet és jelszót szeretnél adni a Lumaro-fiókodnak, nyisd meg két órán belül ezt a hivatkozást:

    { $link }

    Ha nem te kérted, nincs teendőd.
mail-confirm-email-subject = Erősítsd meg az e-mail-címedet
mail-confirm-email =
    Ezt a címet egy Lumaro-fiókhoz adták meg. Ha a fiók a tiéd, erősítsd meg a címet:

    { $link }
mail-delete-account-subject = Töröld a Lumaro-fiókodat
mail-delete-account =
    Ha törölni szeretnéd a Lumaro-fiókodat, nyisd meg egy napon belül ezt a hivatkozást:

    { $link }

    Ha nem te kérted, nincs teendőd.
mail-feedback-subject = Visszajelzés a számológépről
mail-new-password-subject = Válassz új jelszót a Lumaróhoz
mail-new-password =
    Ha új jelszót szeretnél választani a Lumaro-fiókodhoz, nyisd meg két órán belül ezt a hivatkozást:

    { $link }

    Ha nem te kérted, nincs teendőd.
