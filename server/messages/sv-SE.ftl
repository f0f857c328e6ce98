### What the server says, besides the texts of the page.

## Refusals

email-invalid = Skriv en giltig e-postadress.
email-taken = Det finns redan ett konto med den här e-postadressen. Logga in.
foreign-origin = Den här begäran kom från en annan webbplats.
graph-missing = Det finns ingen graf på den här adressen.
graph-not-in-list = Den här grafen finns inte i din lista.
hash-taken = Grafen kunde inte sparas. Försök igen.
link-ended = Länken har gått ut eller redan använts. Be om en ny.
login-wrong = E-postadressen eller lösenordet är fel.
name-invalid = Skriv ett namn med högst 100 tecken.
no-room = Servern har ont om plats och sparar bara grafer för användare som är inloggade.
no-room-unconfirmed = Servern har ont om plats och sparar bara grafer för användare med en bekräftad e-postadress.
not-signed-in = Logga in först.
nothing-here = Det finns inget på den här adressen.
other-user = Någon annan är inloggad nu. Inget sparades.
password-short = Välj ett lösenord med minst 8 tecken.
request-incomplete = Servern kunde inte läsa begäran. Försök igen.
request-too-big = Grafen är för stor för att skickas. Mindre bilder kan hjälpa.
server-error = Något gick fel på servern. Försök igen senare.
title-too-long = Välj en titel med högst 140 tecken.
too-many-attempts =
    { $minutes ->
        [one] För många försök. Vänta en minut.
       *[other] För många försök. Vänta { $minutes } minuter.
    }

## Where the script of the page is missing

calculator-not-loaded = Det gick inte att läsa in räknaren. Kontrollera internetanslutningen.

## Windows for signing in through another site

sign-in-done = Du är inloggad.
sign-in-failed = Det gick inte att logga in med { $provider }. Försök igen.
sign-in-missing = Du kan inte logga in med { $provider } här.
sign-in-no-email = Ditt konto har ingen bekräftad e-postadress.
window-closes = Det här fönstret stängs av sig självt.

## Pages behind mailed links

confirm-email-button = Det här är min adress
confirm-email-done = Tack! Din e-postadress är bekräftad.
confirm-email-title = Bekräfta din e-postadress
delete-button = Ta bort mitt konto
delete-done = Ditt konto tas bort.
delete-text = Vi behåller dina uppgifter i 30 dagar. Om du loggar in under den tiden finns kontot kvar.
delete-title = Vill du ta bort ditt Lumaro-konto?
earlier-graphs-drop = Nej, ta bort dem från min lista
earlier-graphs-keep = Ja, behåll dem
earlier-graphs-text = De sparades på ett konto med din adress, { $email }, innan någon hade bekräftat den.
earlier-graphs-title = Är det här dina grafer?
new-link-done = Om det finns ett konto med den här adressen är länken på väg.
new-link-label = Kontots e-postadress
new-link-title = Skicka en ny länk
new-password-button = Spara och logga in
new-password-label = Nytt lösenord (minst 8 tecken)
new-password-title = Välj ett nytt lösenord
open-calculator = Öppna räknaren

## Mails

mail-change-email-subject = Ändra e-postadressen för ditt Lumaro-konto
mail-change-email =
    Öppna den här länken inom två timmar för att ge ditt Lumaro-konto en ny e-postadress och ett nytt lösenord:

    { $link }

    Om du inte har bett om det här kan du bortse från meddelandet.
mail-confirm-email-subject = Bekräfta din e-postadress
mail-confirm-email =
    Den här adressen har angetts för ett Lumaro-konto. Bekräfta adressen om kontot är ditt:

    { $link }
mail-delete-account-subject = Ta bort ditt Lumaro-konto
mail-delete-account =
    Öppna den här länken inom ett dygn för att ta bort ditt Lumaro-konto:

    { $link }

    Om du inte har bett om det här kan du bortse från meddelandet.
mail-feedback-subject = Synpunkter på räknaren
mail-new-password-subject = Välj ett nytt lösenord för Lumaro
mail-new-password =
    Öppna den här länken inom två timmar för att välja ett nytt lösenord för ditt Lumaro-konto:

    { $link }

    Om du inte har bett om det här kan du bortse från meddelandet.
