### What the server says, besides the texts of the page.

## Refusals

email-invalid = Escribe una dirección de correo electrónico válida.
email-taken = Ya hay una cuenta con esta dirección de correo. Inicia sesión.
foreign-origin = Esta solicitud vino de otro sitio.
graph-missing = No hay ninguna gráfica en esta dirección.
graph-not-in-list = Esta gráfica no está en tu lista.
hash-taken = No se pudo guardar la gráfica. Inténtalo de nuevo.
link-ended = Este enlace venció o ya se usó. Pide uno nuevo.
login-wrong = La dirección de correo o la contraseña es incorrecta.
name-invalid = Escribe un nombre de 100 caracteres como máximo.
no-room = El servidor tiene poco espacio y solo guarda gráficas de quienes iniciaron sesión.
no-room-unconfirmed = El servidor tiene poco espacio y solo guarda gráficas de quienes tienen una dirección de correo confirmada.
not-signed-in = Primero inicia sesión.
nothing-here = No hay nada en esta dirección.
other-user = Ahora otra persona tiene la sesión iniciada. No se guardó nada.
password-short = Elige una contraseña de al menos 8 caracteres.
request-incomplete = El servidor no pudo leer esta solicitud. Inténtalo de nuevo.
request-too-big = Esta gráfica es demasiado grande para enviarla. Puede ayudar usar imágenes más pequeñas.
server-error = Algo salió mal en el servidor. Inténtalo más tarde.
title-too-long = Elige un título de 140 caracteres como máximo.
too-many-attempts = Demasiados intentos. Minutos de espera: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = No se pudo cargar la calculadora. Revisa tu conexión a internet.

## Windows for signing in through another site

sign-in-done = Ya iniciaste sesión.
sign-in-failed = No se pudo iniciar sesión con { $provider }. Inténtalo de nuevo.
sign-in-missing = Aquí no se puede iniciar sesión con { $provider }.
sign-in-no-email = Tu cuenta no tiene una dirección de correo confirmada.
window-closes = Esta ventana se cierra sola.

## Pages behind mailed links

confirm-email-button = Esta es mi dirección
confirm-email-done = ¡Gracias! Tu dirección de correo está confirmada.
confirm-email-title = Confirma tu dirección de correo
delete-button = Eliminar mi cuenta
delete-done = Tu cuenta se eliminará.
delete-text = Conservamos tus datos durante 30 días. Si inicias sesión en ese tiempo, tu cuenta se mantiene.
delete-title = ¿Eliminar tu cuenta de Lumaro?
earlier-graphs-drop = No, quítalas de mi lista
earlier-graphs-keep = Sí, consérvalas
earlier-graphs-text = Se guardaron en una cuenta con tu dirección, { $email }, antes de que alguien la confirmara.
earlier-graphs-title = ¿Son tuyas estas gráficas?
new-link-done = Si hay una cuenta con esta dirección, el enlace ya va en camino.
new-link-label = Correo electrónico de la cuenta
new-link-title = Enviar un enlace nuevo
new-password-button = Guardar e iniciar sesión
new-password-label = Contraseña nueva (al menos 8 caracteres)
new-password-title = Elige una contraseña nueva
open-calculator = Abrir la calculadora

## Mails

mail-change-email-subject = Cambia la dirección de correo de tu cuenta de Lumaro
mail-change-email =
    Para dar a tu cuenta de Lumaro una dirección de correo y una contraseña nuevas, abre este enlace antes de dos horas:

    { $link }

    Si no pediste esto, puedes ignorar este mensaje.
mail-confirm-email-subject = Confirma tu dirección de correo
mail-confirm-email =
    Esta dirección se indicó para una cuenta de Lumaro. Si la cuenta es tuya, confirma la dirección:

    { $link }
mail-delete-account-subject = Elimina tu cuenta de Lumaro
mail-delete-account =
    Para eliminar tu cuenta de Lumaro, abre este enlace antes de un día:

    { $link }

    Si no pediste esto, puedes ignorar este mensaje.
mail-feedback-subject = Comentarios sobre la calculadora
mail-new-password-subject = Elige una contraseña nueva de Lumaro
mail-new-password =
    Para elegir una contraseña nueva para tu cuenta de Lumaro, abre este enlace antes de dos horas:

    { $link }

    Si no pediste esto, puedes ignorar este mensaje.
