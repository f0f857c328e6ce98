### What the server says, besides the texts of the page.

## Refusals

email-invalid = Veuillez saisir une adresse e-mail valide.
email-taken = Un compte existe déjà avec cette adresse e-mail. Veuillez vous connecter.
foreign-origin = Cette demande vient d’un autre site.
graph-missing = Il n’y a pas de graphique à cette adresse.
graph-not-in-list = Ce graphique n’est pas dans votre liste.
hash-taken = Le graphique n’a pas pu être enregistré. Veuillez réessayer.
link-ended = Ce lien a expiré ou a déjà servi. Veuillez en demander un nouveau.
login-wrong = L’adresse e-mail ou le mot de passe est incorrect.
name-invalid = Veuillez saisir un nom de 100 caractères au plus.
no-room = Le serveur manque de place et n’enregistre que les graphiques des personnes connectées.
no-room-unconfirmed = Le serveur manque de place et n’enregistre que les graphiques des personnes dont l’adresse e-mail est confirmée.
not-signed-in = Veuillez d’abord vous connecter.
nothing-here = Il n’y a rien à cette adresse.
other-user = Une autre personne est maintenant connectée. Rien n’a été enregistré.
password-short = Veuillez choisir un mot de passe d’au moins 8 caractères.
request-incomplete = Le serveur n’a pas pu lire cette demande. Veuillez réessayer.
request-too-big = Ce graphique est trop volumineux pour être envoyé. Des images plus petites peuvent aider.
server-error = Une erreur est survenue sur le serveur. Veuillez réessayer plus tard.
title-too-long = Veuillez choisir un titre de 140 caractères au plus.
too-many-attempts = Trop de tentatives. Minutes d’attente : { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Échec du chargement de la calculatrice. Vérifiez votre connexion à Internet.

## Windows for signing in through another site

sign-in-done = Connexion réussie.
sign-in-failed = La connexion avec { $provider } n’a pas fonctionné. Veuillez réessayer.
sign-in-missing = La connexion avec { $provider } n’est pas disponible ici.
sign-in-no-email = Votre compte n’a pas d’adresse e-mail confirmée.
window-closes = Cette fenêtre se ferme toute seule.

## Pages behind mailed links

confirm-email-button = C’est mon adresse
confirm-email-done = Merci ! Votre adresse e-mail est confirmée.
confirm-email-title = Confirmez votre adresse e-mail
delete-button = Supprimer mon compte
delete-done = Votre compte sera supprimé.
delete-text = Nous conservons vos données pendant 30 jours. Si vous vous connectez pendant ce temps, votre compte est maintenu.
delete-title = Supprimer votre compte Lumaro ?
earlier-graphs-drop = Non, les retirer de ma liste
earlier-graphs-keep = Oui, les garder
earlier-graphs-text = Ils ont été enregistrés dans un compte avec votre adresse, { $email }, avant que quelqu’un ne l’ait confirmée.
earlier-graphs-title = Ces graphiques sont-ils à vous ?
new-link-done = S’il existe un compte avec cette adresse, le lien est en route.
new-link-label = Adresse e-mail du compte
new-link-title = Envoyer un nouveau lien
new-password-button = Enregistrer et se connecter
new-password-label = Nouveau mot de passe (au moins 8 caractères)
new-password-title = Choisissez un nouveau mot de passe
open-calculator = Ouvrir la calculatrice

## Mails

mail-change-email-subject = Changez l’adresse e-mail de votre compte Lumaro
mail-change-email =
    Pour donner à votre compte Lumaro une nouvelle adresse e-mail et un nouveau mot de passe, ouvrez ce lien dans les deux heures :

    { $link }

    Si vous n’êtes pas à l’origine de cette demande, ignorez ce message.
mail-confirm-email-subject = Confirmez votre adresse e-mail
mail-confirm-email =
    Cette adresse a été indiquée pour un compte Lumaro. Si ce compte est le vôtre, confirmez l’adresse :

    { $link }
mail-delete-account-subject = Supprimez votre compte Lumaro
mail-delete-account =
    Pour supprimer votre compte Lumaro, ouvrez ce lien dans la journée :

    { $link }

    Si vous n’êtes pas à l’origine de cette demande, ignorez ce message.
mail-feedback-subject = Commentaire sur la calculatrice
mail-new-password-subject = Choisissez un nouveau mot de passe Lumaro
mail-new-password =
    Pour choisir un nouveau mot de passe pour votre compte Lumaro, ouvrez ce lien dans les deux heures :

    { $link }

    Si vous n’êtes pas à l’origine de cette demande, ignorez ce message.
