### What the server says, besides the texts of the page.

## Refusals

email-invalid = Skriv en gyldig e-postadresse.
email-taken = Det finnes allerede en konto med denne e-postadressen. Logg inn.
foreign-origin = Denne forespørselen kom fra et annet nettsted.
graph-missing = Det er ingen graf på denne adressen.
graph-not-in-list = Denne grafen er ikke på listen din.
hash-taken = Grafen kunne ikke lagres. Prøv igjen.
link-ended = Lenken er utløpt eller allerede brukt. Be om en ny.
login-wrong = E-postadressen eller passordet er feil.
name-invalid = Skriv et navn på høyst 100 tegn.
no-room = Serveren har lite plass og lagrer bare grafer for brukere som er logget inn.
no-room-unconfirmed = Serveren har lite plass og lagrer bare grafer for brukere med bekreftet e-postadresse.
not-signed-in = Logg inn først.
nothing-here = Det er ingenting på denne adressen.
other-user = Noen andre er logget inn nå. Ingenting ble lagret.
password-short = Velg et passord på minst 8 tegn.
request-incomplete = Serveren kunne ikke lese forespørselen. Prøv igjen.
request-too-big = Grafen er for stor til å sendes. Mindre bilder kan hjelpe.
server-error = Noe gikk galt på serveren. Prøv igjen senere.
title-too-long = Velg en tittel på høyst 140 tegn.
too-many-attempts =
    { $minutes ->
        [one] For mange forsøk. Vent ett minutt.
       *[other] For mange forsøk. Vent { $minutes } minutter.
    }

## Where the script of the page is missing

calculator-not-loaded = Kalkulatoren kunne ikke lastes inn. Sjekk internettforbindelsen.

## Windows for signing in through another site

sign-in-done = Du er logget inn.
sign-in-failed = Innloggingen med { $provider } fungerte ikke. Prøv igjen.
sign-in-missing = Du kan ikke logge inn med { $provider } her.
sign-in-no-email = Kontoen din har ingen bekreftet e-postadresse.
window-closes = Dette vinduet lukker seg selv.

## Pages behind mailed links

confirm-email-button = Dette er min adresse
confirm-email-done = Takk! E-postadressen din er bekreftet.
confirm-email-title = Bekreft e-postadressen din
delete-button = Slett kontoen min
delete-done = Kontoen din blir slettet.
delete-text = Vi beholder dataene dine i 30 dager. Hvis du logger inn i løpet av den tiden, blir kontoen ikke slettet.
delete-title = Vil du slette Lumaro-kontoen din?
earlier-graphs-drop = Nei, fjern dem fra listen min
earlier-graphs-keep = Ja, behold dem
earlier-graphs-text = De ble lagret i en konto med adressen din, { $email }, før noen hadde bekreftet den.
earlier-graphs-title = Er dette dine grafer?
new-link-done = Hvis det finnes en konto med denne adressen, er lenken på vei.
new-link-label = E-postadressen til kontoen
new-link-title = Send en ny lenke
new-password-button = Lagre og logg inn
new-password-label = Nytt passord (minst 8 tegn)
new-password-title = Velg et nytt passord
open-calculator = Åpne kalkulatoren

## Mails

mail-change-email-subject = Endre e-postadressen til Lumaro-kontoen din
mail-change-email =
    Åpne denne lenken innen to timer for å gi Lumaro-kontoen din en ny e-postadresse og et nytt passord:

    { $link }

    Hvis du ikke har bedt om dette, kan du se bort fra denne meldingen.
mail-confirm-email-subject = Bekreft e-postadressen din
mail-confirm-email =
    Denne adressen er oppgitt for en Lumaro-konto. Bekreft adressen hvis kontoen er din:

    { $link }
mail-delete-account-subject = Slett Lumaro-kontoen din
mail-delete-account =
    Åpne denne lenken innen et døgn for å slette Lumaro-kontoen din:

    { $link }

    Hvis du ikke har bedt om dette, kan du se bort fra denne meldingen.
mail-feedback-subject = Tilbakemelding om kalkulatoren
mail-new-password-subject = Velg et nytt passord til Lumaro
mail-new-password =
    Åpne denne lenken innen to timer for å velge et nytt passord til Lumaro-kontoen din:

    { $link }

    Hvis du ikke har bedt om dette, kan du se bort fra denne meldingen.
