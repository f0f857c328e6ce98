### What the server says, besides the texts of the page.

## Refusals

email-invalid = Skriv en gyldig e-mailadresse.
email-taken = Der findes allerede en konto med denne e-mailadresse. Log ind.
foreign-origin = Denne forespørgsel kom fra et andet websted.
graph-missing = Der er ingen graf på denne adresse.
graph-not-in-list = Denne graf er ikke på din liste.
hash-taken = Grafen kunne ikke gemmes. Prøv igen.
link-ended = Linket er udløbet eller allerede brugt. Bed om et nyt.
login-wrong = E-mailadressen eller adgangskoden er forkert.
name-invalid = Skriv et navn på højst 100 tegn.
no-room = Serveren er ved at løbe tør for plads og gemmer kun grafer for brugere, der er logget ind.
no-room-unconfirmed = Serveren er ved at løbe tør for plads og gemmer kun grafer for brugere med en bekræftet e-mailadresse.
not-signed-in = Log ind først.
nothing-here = Der er ikke noget på denne adresse.
other-user = En anden er logget ind nu. Intet blev gemt.
password-short = Vælg en adgangskode på mindst 8 tegn.
request-incomplete = Serveren kunne ikke læse forespørgslen. Prøv igen.
request-too-big = Grafen er for stor til at blive sendt. Mindre billeder kan hjælpe.
server-error = Noget gik galt på serveren. Prøv igen senere.
title-too-long = Vælg en titel på højst 140 tegn.
too-many-attempts =
    { $minutes ->
        [one] For mange forsøg. Vent et minut.
       *[other] For mange forsøg. Vent { $minutes } minutter.
    }

## Where the script of the page is missing

calculator-not-loaded = Lommeregneren kunne ikke indlæses. Tjek din internetforbindelse.

## Windows for signing in through another site

sign-in-done = Du er logget ind.
sign-in-failed = Det lykkedes ikke at logge ind med { $provider }. Prøv igen.
sign-in-missing = Du kan ikke logge ind med { $provider } her.
sign-in-no-email = Din konto har ingen bekræftet e-mailadresse.
window-closes = Dette vindue lukker af sig selv.

## Pages behind mailed links

confirm-email-button = Det er min adresse
confirm-email-done = Tak! Din e-mailadresse er bekræftet.
confirm-email-title = Bekræft din e-mailadresse
delete-button = Slet min konto
delete-done = Din konto bliver slettet.
delete-text = Vi beholder dine data i 30 dage. Hvis du logger ind i den tid, bliver din konto ikke slettet.
delete-title = Vil du slette din Lumaro-konto?
earlier-graphs-drop = Nej, fjern dem fra min liste
earlier-graphs-keep = Ja, behold dem
earlier-graphs-text = De blev gemt på en konto med din adresse, { $email }, før nogen havde bekræftet den.
earlier-graphs-title = Er det dine grafer?
new-link-done = Hvis der findes en konto med denne adresse, er linket på vej.
new-link-label = Kontoens e-mailadresse
new-link-title = Send et nyt link
new-password-button = Gem og log ind
new-password-label = Ny adgangskode (mindst 8 tegn)
new-password-title = Vælg en ny adgangskode
open-calculator = Åbn lommeregneren

## Mails

mail-change-email-subject = Skift e-mailadressen på din Lumaro-konto
mail-change-email =
    Åbn dette link inden for to timer for at give din Lumaro-konto en ny e-mailadresse og adgangskode:

    { $link }

    Hvis du ikke har bedt om det, kan du se bort fra denne besked.
mail-confirm-email-subject = Bekræft din e-mailadresse
mail-confirm-email =
    Denne adresse er blevet oplyst for en Lumaro-konto. Hvis kontoen er din, så bekræft adressen:

    { $link }
mail-delete-account-subject = Slet din Lumaro-konto
mail-delete-account =
    Åbn dette link inden for et døgn for at slette din Lumaro-konto:

    { $link }

    Hvis du ikke har bedt om det, kan du se bort fra denne besked.
mail-feedback-subject = Feedback om lommeregneren
mail-new-password-subject = Vælg en ny adgangskode til Lumaro
mail-new-password =
    Åbn dette link inden for to timer for at vælge en ny adgangskode til din Lumaro-konto:

    { $link }

    Hvis du ikke har bedt om det, kan du se bort fra denne besked.
