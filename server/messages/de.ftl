### What the server says, besides the texts of the page.

## Refusals

email-invalid = Bitte eine gültige E-Mail-Adresse eingeben.
email-taken = Zu dieser E-Mail-Adresse gibt es schon ein Konto. Bitte anmelden.
foreign-origin = Diese Anfrage kam von einer anderen Website.
graph-missing = Unter dieser Adresse gibt es keinen Graphen.
graph-not-in-list = Dieser Graph steht nicht in der eigenen Liste.
hash-taken = Der Graph konnte nicht gespeichert werden. Bitte noch einmal versuchen.
link-ended = Dieser Link ist abgelaufen oder wurde schon benutzt. Bitte einen neuen anfordern.
login-wrong = Die E-Mail-Adresse oder das Passwort ist falsch.
name-invalid = Bitte einen Namen mit höchstens 100 Zeichen eingeben.
no-room = Der Server hat kaum noch Platz und speichert nur Graphen angemeldeter Personen.
no-room-unconfirmed = Der Server hat kaum noch Platz und speichert nur Graphen von Personen mit bestätigter E-Mail-Adresse.
not-signed-in = Bitte zuerst anmelden.
nothing-here = Unter dieser Adresse gibt es nichts.
other-user = Inzwischen ist jemand anderes angemeldet. Es wurde nichts gespeichert.
password-short = Bitte ein Passwort mit mindestens 8 Zeichen wählen.
request-incomplete = Der Server konnte diese Anfrage nicht lesen. Bitte noch einmal versuchen.
request-too-big = Dieser Graph ist zu groß zum Senden. Kleinere Bilder könnten helfen.
server-error = Auf dem Server ist etwas schiefgegangen. Bitte später noch einmal versuchen.
title-too-long = Bitte einen Titel mit höchstens 140 Zeichen wählen.
too-many-attempts = Zu viele Versuche. Wartezeit in Minuten: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Der Rechner konnte nicht geladen werden. Besteht eine Internetverbindung?

## Windows for signing in through another site

sign-in-done = Die Anmeldung war erfolgreich.
sign-in-failed = Die Anmeldung mit { $provider } hat nicht geklappt. Bitte noch einmal versuchen.
sign-in-missing = Die Anmeldung mit { $provider } ist hier nicht verfügbar.
sign-in-no-email = Dieses Konto hat keine bestätigte E-Mail-Adresse.
window-closes = Dieses Fenster schließt sich von selbst.

## Pages behind mailed links

confirm-email-button = Das ist meine Adresse
confirm-email-done = Danke! Die E-Mail-Adresse ist bestätigt.
confirm-email-title = E-Mail-Adresse bestätigen
delete-button = Mein Konto löschen
delete-done = Das Konto wird gelöscht.
delete-text = Die Daten bleiben noch 30 Tage gespeichert. Eine Anmeldung in dieser Zeit erhält das Konto.
delete-title = Dieses Lumaro-Konto löschen?
earlier-graphs-drop = Nein, aus der Liste nehmen
earlier-graphs-keep = Ja, behalten
earlier-graphs-text = Sie wurden in einem Konto mit der Adresse { $email } gespeichert, bevor jemand diese Adresse bestätigt hatte.
earlier-graphs-title = Sind das eigene Graphen?
new-link-done = Wenn es zu dieser Adresse ein Konto gibt, ist der Link unterwegs.
new-link-label = E-Mail-Adresse des Kontos
new-link-title = Neuen Link senden
new-password-button = Speichern und anmelden
new-password-label = Neues Passwort (mindestens 8 Zeichen)
new-password-title = Neues Passwort wählen
open-calculator = Rechner öffnen

## Mails

mail-change-email-subject = E-Mail-Adresse des Lumaro-Kontos ändern
mail-change-email =
    Dieser Link gibt dem Lumaro-Konto eine neue E-Mail-Adresse und ein neues Passwort. Er gilt zwei Stunden:

    { $link }

    Wer das nicht wollte, braucht nichts zu tun.
mail-confirm-email-subject = E-Mail-Adresse bestätigen
mail-confirm-email =
    Diese Adresse wurde für ein Lumaro-Konto angegeben. Ist es das eigene, bestätigt dieser Link die Adresse:

    { $link }
mail-delete-account-subject = Lumaro-Konto löschen
mail-delete-account =
    Dieser Link löscht das Lumaro-Konto. Er gilt einen Tag:

    { $link }

    Wer das nicht wollte, braucht nichts zu tun.
mail-feedback-subject = Rückmeldung zum Rechner
mail-new-password-subject = Neues Lumaro-Passwort wählen
mail-new-password =
    Mit diesem Link lässt sich ein neues Passwort für das Lumaro-Konto wählen. Er gilt zwei Stunden:

    { $link }

    Wer das nicht wollte, braucht nichts zu tun.
