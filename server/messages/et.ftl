### What the server says, besides the texts of the page.

## Refusals

email-invalid = Kirjuta kehtiv e-posti aadress.
email-taken = Selle e-posti aadressiga on juba konto. Logi sisse.
foreign-origin = See päring tuli teiselt saidilt.
graph-missing = Sellel aadressil pole graafikut.
graph-not-in-list = Seda graafikut pole sinu loendis.
hash-taken = Graafikut ei õnnestunud salvestada. Proovi uuesti.
link-ended = See link on aegunud või juba kasutatud. Küsi uus link.
login-wrong = E-posti aadress või parool on vale.
name-invalid = Kirjuta nimi, milles on kuni 100 märki.
no-room = Serveris on vähe ruumi ja see salvestab ainult sisselogitud kasutajate graafikuid.
no-room-unconfirmed = Serveris on vähe ruumi ja see salvestab ainult kinnitatud e-posti aadressiga kasutajate graafikuid.
not-signed-in = Logi enne sisse.
nothing-here = Sellel aadressil pole midagi.
other-user = Nüüd on sisse logitud keegi teine. Midagi ei salvestatud.
password-short = Vali parool, milles on vähemalt 8 märki.
request-incomplete = Server ei saanud päringust aru. Proovi uuesti.
request-too-big = See graafik on saatmiseks liiga suur. Väiksemad pildid võivad aidata.
server-error = Serveris läks midagi valesti. Proovi hiljem uuesti.
title-too-long = Vali pealkiri, milles on kuni 140 märki.
too-many-attempts =
    { $minutes ->
        [one] Liiga palju katseid. Oota üks minut.
       *[other] Liiga palju katseid. Oota { $minutes } minutit.
    }

## Where the script of the page is missing

calculator-not-loaded = Kalkulaatorit ei õnnestunud laadida. Kontrolli internetiühendust.

## Windows for signing in through another site

sign-in-done = Oled sisse logitud.
sign-in-failed = Sisselogimine ei õnnestunud ({ $provider }). Proovi uuesti.
sign-in-missing = See sisselogimisviis ({ $provider }) pole siin saadaval.
sign-in-no-email = Sinu kontol pole kinnitatud e-posti aadressi.
window-closes = See aken sulgub ise.

## Pages behind mailed links

confirm-email-button = See on minu aadress
confirm-email-done = Aitäh! Sinu e-posti aadress on kinnitatud.
confirm-email-title = Kinnita oma e-posti aadress
delete-button = Kustuta minu konto
delete-done = Sinu konto kustutatakse.
delete-text = Hoiame sinu andmeid 30 päeva. Kui sa selle aja jooksul sisse logid, jääb konto alles.
delete-title = Kas kustutada sinu Lumaro konto?
earlier-graphs-drop = Ei, eemalda need minu loendist
earlier-graphs-keep = Jah, jäta alles
earlier-graphs-text = Need salvestati sinu aadressiga { $email } kontole enne, kui keegi oli selle aadressi kinnitanud.
earlier-graphs-title = Kas need graafikud on sinu omad?
new-link-done = Kui selle aadressiga on konto, on link juba teel.
new-link-label = Konto e-posti aadress
new-link-title = Saada uus link
new-password-button = Salvesta ja logi sisse
new-password-label = Uus parool (vähemalt 8 märki)
new-password-title = Vali uus parool
open-calculator = Ava kalkulaator

## Mails

mail-change-email-subject = Muuda oma Lumaro konto e-posti aadressi
mail-change-email =
    Lumaro konto e-posti aadressi ja parooli muutmiseks ava see link kahe tunni jooksul:

    { $link }

    Kui sa seda ei palunud, ei pea sa midagi tegema.
mail-confirm-email-subject = Kinnita oma e-posti aadress
mail-confirm-email =
    See aadress märgiti ühe Lumaro konto juurde. Kui konto on sinu, kinnita aadress:

    { $link }
mail-delete-account-subject = Kustuta oma Lumaro konto
mail-delete-account =
    Oma Lumaro konto kustutamiseks ava see link ööpäeva jooksul:

    { $link }

    Kui sa seda ei palunud, ei pea sa midagi tegema.
mail-feedback-subject = Tagasiside kalkulaatori kohta
mail-new-password-subject = Vali Lumaro jaoks uus parool
mail-new-password =
    Oma Lumaro kontole uue parooli valimiseks ava see link kahe tunni jooksul:

    { $link }

    Kui sa seda ei palunud, ei pea sa midagi tegema.
