### What the server says, besides the texts of the page.

## Refusals

email-invalid = Scrivi un indirizzo e-mail valido.
email-taken = Esiste già un account con questo indirizzo e-mail. Accedi.
foreign-origin = Questa richiesta è arrivata da un altro sito.
graph-missing = A questo indirizzo non c’è nessun grafico.
graph-not-in-list = Questo grafico non è nel tuo elenco.
hash-taken = Non è stato possibile salvare il grafico. Riprova.
link-ended = Questo link è scaduto o è già stato usato. Chiedine uno nuovo.
login-wrong = L’indirizzo e-mail o la password non è corretta.
name-invalid = Scrivi un nome di al massimo 100 caratteri.
no-room = Il server ha poco spazio e salva solo i grafici di chi ha effettuato l’accesso.
no-room-unconfirmed = Il server ha poco spazio e salva solo i grafici di chi ha un indirizzo e-mail confermato.
not-signed-in = Prima devi accedere.
nothing-here = A questo indirizzo non c’è nulla.
other-user = Ora ha effettuato l’accesso un’altra persona. Non è stato salvato nulla.
password-short = Scegli una password di almeno 8 caratteri.
request-incomplete = Il server non è riuscito a leggere questa richiesta. Riprova.
request-too-big = Questo grafico è troppo grande per essere inviato. Immagini più piccole possono aiutare.
server-error = Qualcosa è andato storto sul server. Riprova più tardi.
title-too-long = Scegli un titolo di al massimo 140 caratteri.
too-many-attempts = Troppi tentativi. Minuti di attesa: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Impossibile caricare la calcolatrice. Controlla la connessione a Internet.

## Windows for signing in through another site

sign-in-done = Accesso effettuato.
sign-in-failed = L’accesso con { $provider } non è riuscito. Riprova.
sign-in-missing = L’accesso con { $provider } qui non è disponibile.
sign-in-no-email = Il tuo account non ha un indirizzo e-mail confermato.
window-closes = Questa finestra si chiude da sola.

## Pages behind mailed links

confirm-email-button = Questo è il mio indirizzo
confirm-email-done = Grazie! Il tuo indirizzo e-mail è confermato.
confirm-email-title = Conferma il tuo indirizzo e-mail
delete-button = Elimina il mio account
delete-done = Il tuo account verrà eliminato.
delete-text = Conserviamo i tuoi dati per 30 giorni. Se accedi in questo periodo, il tuo account resta attivo.
delete-title = Eliminare il tuo account Lumaro?
earlier-graphs-drop = No, toglili dal mio elenco
earlier-graphs-keep = Sì, tienili
earlier-graphs-text = Sono stati salvati in un account con il tuo indirizzo, { $email }, prima che qualcuno lo confermasse.
earlier-graphs-title = Sono tuoi questi grafici?
new-link-done = Se esiste un account con questo indirizzo, il link è in arrivo.
new-link-label = Indirizzo e-mail dell’account
new-link-title = Invia un nuovo link
new-password-button = Salva e accedi
new-password-label = Nuova password (almeno 8 caratteri)
new-password-title = Scegli una nuova password
open-calculator = Apri la calcolatrice

## Mails

mail-change-email-subject = Cambia l’indirizzo e-mail del tuo account Lumaro
mail-change-email =
    Per dare al tuo account Lumaro un nuovo indirizzo e-mail e una nuova password, apri questo link entro due ore:

    { $link }

    Se non l’hai chiesto tu, puoi ignorare questo messaggio.
mail-confirm-email-subject = Conferma il tuo indirizzo e-mail
mail-confirm-email =
    Questo indirizzo è stato indicato per un account Lumaro. Se l’account è tuo, conferma l’indirizzo:

    { $link }
mail-delete-account-subject = Elimina il tuo account Lumaro
mail-delete-account =
    Per eliminare il tuo account Lumaro, apri questo link entro un giorno:

    { $link }

    Se non l’hai chiesto tu, puoi ignorare questo messaggio.
mail-feedback-subject = Commento sulla calcolatrice
mail-new-password-subject = Scegli una nuova password Lumaro
mail-new-password =
    Per scegliere una nuova password per il tuo account Lumaro, apri questo link entro due ore:

    { $link }

    Se non l’hai chiesto tu, puoi ignorare questo messaggio.
