### What the server says, besides the texts of the page.

## Refusals

email-invalid = Vul een geldig e-mailadres in.
email-taken = Er bestaat al een account met dit e-mailadres. Log in.
foreign-origin = Deze aanvraag kwam van een andere site.
graph-missing = Op dit adres staat geen grafiek.
graph-not-in-list = Deze grafiek staat niet in je lijst.
hash-taken = De grafiek kon niet worden opgeslagen. Probeer het opnieuw.
link-ended = Deze link is verlopen of al gebruikt. Vraag een nieuwe aan.
login-wrong = Het e-mailadres of het wachtwoord klopt niet.
name-invalid = Vul een naam van hoogstens 100 tekens in.
no-room = De server heeft weinig ruimte en slaat alleen grafieken op van wie is ingelogd.
no-room-unconfirmed = De server heeft weinig ruimte en slaat alleen grafieken op van wie een bevestigd e-mailadres heeft.
not-signed-in = Log eerst in.
nothing-here = Op dit adres staat niets.
other-user = Er is nu iemand anders ingelogd. Er is niets opgeslagen.
password-short = Kies een wachtwoord van minstens 8 tekens.
request-incomplete = De server kon deze aanvraag niet lezen. Probeer het opnieuw.
request-too-big = Deze grafiek is te groot om te versturen. Kleinere afbeeldingen kunnen helpen.
server-error = Er is iets misgegaan op de server. Probeer het later opnieuw.
title-too-long = Kies een titel van hoogstens 140 tekens.
too-many-attempts =
    { $minutes ->
        [one] Te veel pogingen. Wacht een minuut.
       *[other] Te veel pogingen. Wacht { $minutes } minuten.
    }

## Where the script of the page is missing

calculator-not-loaded = De rekenmachine kon niet worden geladen. Controleer je internetverbinding.

## Windows for signing in through another site

sign-in-done = Je bent ingelogd.
sign-in-failed = Inloggen met { $provider } is niet gelukt. Probeer het opnieuw.
sign-in-missing = Inloggen met { $provider } is hier niet mogelijk.
sign-in-no-email = Je account heeft geen bevestigd e-mailadres.
window-closes = Dit venster sluit vanzelf.

## Pages behind mailed links

confirm-email-button = Dit is mijn adres
confirm-email-done = Bedankt! Je e-mailadres is bevestigd.
confirm-email-title = Bevestig je e-mailadres
delete-button = Mijn account verwijderen
delete-done = Je account wordt verwijderd.
delete-text = We bewaren je gegevens nog 30 dagen. Als je in die tijd inlogt, blijft je account bestaan.
delete-title = Je Lumaro-account verwijderen?
earlier-graphs-drop = Nee, haal ze uit mijn lijst
earlier-graphs-keep = Ja, bewaar ze
earlier-graphs-text = Ze zijn opgeslagen in een account met jouw adres, { $email }, voordat iemand dat adres had bevestigd.
earlier-graphs-title = Zijn deze grafieken van jou?
new-link-done = Als er een account met dit adres bestaat, is de link onderweg.
new-link-label = E-mailadres van het account
new-link-title = Nieuwe link sturen
new-password-button = Opslaan en inloggen
new-password-label = Nieuw wachtwoord (minstens 8 tekens)
new-password-title = Kies een nieuw wachtwoord
open-calculator = Rekenmachine openen

## Mails

mail-change-email-subject = Wijzig het e-mailadres van je Lumaro-account
mail-change-email =
    Open deze link binnen twee uur om je Lumaro-account een nieuw e-mailadres en wachtwoord te geven:

    { $link }

    Heb je dit niet gevraagd? Dan hoef je niets te doen.
mail-confirm-email-subject = Bevestig je e-mailadres
mail-confirm-email =
    Dit adres is opgegeven voor een Lumaro-account. Is het account van jou? Bevestig dan het adres:

    { $link }
mail-delete-account-subject = Verwijder je Lumaro-account
mail-delete-account =
    Open deze link binnen een dag om je Lumaro-account te verwijderen:

    { $link }

    Heb je dit niet gevraagd? Dan hoef je niets te doen.
mail-feedback-subject = Feedback over de rekenmachine
mail-new-password-subject = Kies een nieuw wachtwoord voor Lumaro
mail-new-password =
    Open deze link binnen twee uur om een nieuw wachtwoord voor je Lumaro-account te kiezen:

    { $link }

    Heb je dit niet gevraagd? Dan hoef je niets te doen.
