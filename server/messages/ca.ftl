### What the server says, besides the texts of the page.

## Refusals

email-invalid = Escriu una adreça electrònica vàlida.
email-taken = Ja hi ha un compte amb aquesta adreça electrònica. Inicia la sessió.
foreign-origin = Aquesta petició ve d’un altre lloc web.
graph-missing = En aquesta adreça no hi ha cap gràfica.
graph-not-in-list = Aquesta gràfica no és a la teva llista.
hash-taken = No s’ha pogut desar la gràfica. Torna-ho a provar.
link-ended = Aquest enllaç ha caducat o ja s’ha fet servir. Demana’n un de nou.
login-wrong = L’adreça electrònica o la contrasenya no són correctes.
name-invalid = Escriu un nom de 100 caràcters com a màxim.
no-room = El servidor té poc espai i només desa les gràfiques de qui ha iniciat la sessió.
no-room-unconfirmed = El servidor té poc espai i només desa les gràfiques de qui té una adreça electrònica confirmada.
not-signed-in = Primer inicia la sessió.
nothing-here = En aquesta adreça no hi ha res.
other-user = Ara hi ha una altra persona amb la sessió iniciada. No s’ha desat res.
password-short = Tria una contrasenya de 8 caràcters com a mínim.
request-incomplete = El servidor no ha pogut llegir la petició. Torna-ho a provar.
request-too-big = Aquesta gràfica és massa gran per enviar-la. Prova amb imatges més petites.
server-error = Alguna cosa ha anat malament al servidor. Torna-ho a provar més tard.
title-too-long = Tria un títol de 140 caràcters com a màxim.
too-many-attempts =
    { $minutes ->
        [one] Massa intents. Espera un minut.
       *[other] Massa intents. Espera { $minutes } minuts.
    }

## Where the script of the page is missing

calculator-not-loaded = No s’ha pogut carregar la calculadora. Comprova la connexió a Internet.

## Windows for signing in through another site

sign-in-done = Has iniciat la sessió.
sign-in-failed = No s’ha pogut iniciar la sessió amb { $provider }. Torna-ho a provar.
sign-in-missing = Aquí no es pot iniciar la sessió amb { $provider }.
sign-in-no-email = El teu compte no té cap adreça electrònica confirmada.
window-closes = Aquesta finestra es tanca sola.

## Pages behind mailed links

confirm-email-button = És la meva adreça
confirm-email-done = Gràcies! La teva adreça electrònica està confirmada.
confirm-email-title = Confirma la teva adreça electrònica
delete-button = Suprimeix el meu compte
delete-done = El teu compte se suprimirà.
delete-text = Conservem les teves dades durant 30 dies. Si inicies la sessió durant aquest temps, el compte es manté.
delete-title = Vols suprimir el teu compte de Lumaro?
earlier-graphs-drop = No, treu-les de la meva llista
earlier-graphs-keep = Sí, conserva-les
earlier-graphs-text = Es van desar en un compte amb la teva adreça, { $email }, abans que ningú l’hagués confirmada.
earlier-graphs-title = Són teves, aquestes gràfiques?
new-link-done = Si hi ha un compte amb aquesta adreça, l’enllaç ja va de camí.
new-link-label = Adreça electrònica del compte
new-link-title = Envia un enllaç nou
new-password-button = Desa i inicia la sessió
new-password-label = Contrasenya nova (8 caràcters com a mínim)
new-password-title = Tria una contrasenya nova
open-calculator = Obre la calculadora

## Mails

mail-change-email-subject = Canvia l’adreça electrònica del teu compte de Lumaro
mail-change-email =
    Per posar una adreça electrònica i una contrasenya noves al teu compte de Lumaro, obre aquest enllaç abans de dues hores:

    { $link }

    Si no ho has demanat tu, no cal que facis res.
mail-confirm-email-subject = Confirma la teva adreça electrònica
mail-confirm-email =
    S’ha indicat aquesta adreça per a un compte de Lumaro. Si el compte és teu, confirma l’adreça:

    { $link }
mail-delete-account-subject = Suprimeix el teu compte de Lumaro
mail-delete-account =
    Per suprimir el teu compte de Lumaro, obre aquest enllaç abans de 24 hores:

    { $link }

    Si no ho has demanat tu, no cal que facis res.
mail-feedback-subject = Comentari sobre la calculadora
mail-new-password-subject = Tria una contrasenya nova per a Lumaro
mail-new-password =
    Per triar una contrasenya nova per al teu compte de Lumaro, obre aquest enllaç abans de dues hores:

    { $link }

    Si no ho has demanat tu, no cal que facis res.
