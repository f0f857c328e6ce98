### What the server says, besides the texts of the page.

## Refusals

email-invalid = Escreve um endereço de e-mail válido.
email-taken = Já existe uma conta com este endereço de e-mail. Inicia sessão.
foreign-origin = Este pedido veio de outro site.
graph-missing = Não há nenhum gráfico neste endereço.
graph-not-in-list = Este gráfico não está na tua lista.
hash-taken = Não foi possível guardar o gráfico. Tenta de novo.
link-ended = Esta ligação expirou ou já foi usada. Pede uma nova.
login-wrong = O endereço de e-mail ou a palavra-passe estão errados.
name-invalid = Escreve um nome com 100 caracteres no máximo.
no-room = O servidor tem pouco espaço e só guarda gráficos de quem iniciou sessão.
no-room-unconfirmed = O servidor tem pouco espaço e só guarda gráficos de quem tem um endereço de e-mail confirmado.
not-signed-in = Inicia sessão primeiro.
nothing-here = Não há nada neste endereço.
other-user = Agora é outra pessoa que tem a sessão iniciada. Nada foi guardado.
password-short = Escolhe uma palavra-passe com pelo menos 8 caracteres.
request-incomplete = O servidor não conseguiu ler este pedido. Tenta de novo.
request-too-big = Este gráfico é demasiado grande para ser enviado. Imagens mais pequenas podem ajudar.
server-error = Alguma coisa correu mal no servidor. Tenta de novo mais tarde.
title-too-long = Escolhe um título com 140 caracteres no máximo.
too-many-attempts =
    { $minutes ->
        [one] Demasiadas tentativas. Espera um minuto.
       *[other] Demasiadas tentativas. Espera { $minutes } minutos.
    }

## Where the script of the page is missing

calculator-not-loaded = Não foi possível carregar a calculadora. Verifica a ligação à Internet.

## Windows for signing in through another site

sign-in-done = Sessão iniciada.
sign-in-failed = Não foi possível iniciar sessão com { $provider }. Tenta de novo.
sign-in-missing = Aqui não é possível iniciar sessão com { $provider }.
sign-in-no-email = A tua conta não tem nenhum endereço de e-mail confirmado.
window-closes = Esta janela fecha-se sozinha.

## Pages behind mailed links

confirm-email-button = Este é o meu endereço
confirm-email-done = Obrigado! O teu endereço de e-mail está confirmado.
confirm-email-title = Confirma o teu endereço de e-mail
delete-button = Eliminar a minha conta
delete-done = A tua conta vai ser eliminada.
delete-text = Guardamos os teus dados durante 30 dias. Se iniciares sessão nesse período, a conta mantém-se.
delete-title = Queres eliminar a tua conta Lumaro?
earlier-graphs-drop = Não, retirar da minha lista
earlier-graphs-keep = Sim, manter
earlier-graphs-text = Foram guardados numa conta com o teu endereço, { $email }, antes de alguém o ter confirmado.
earlier-graphs-title = Estes gráficos são teus?
new-link-done = Se houver uma conta com este endereço, a ligação já vai a caminho.
new-link-label = Endereço de e-mail da conta
new-link-title = Enviar uma nova ligação
new-password-button = Guardar e iniciar sessão
new-password-label = Nova palavra-passe (pelo menos 8 caracteres)
new-password-title = Escolhe uma nova palavra-passe
open-calculator = Abrir a calculadora

## Mails

mail-change-email-subject = Muda o endereço de e-mail da tua conta Lumaro
mail-change-email =
    Para dares à tua conta Lumaro um novo endereço de e-mail e uma nova palavra-passe, abre esta ligação nas próximas duas horas:

    { $link }

    Se não pediste isto, podes ignorar esta mensagem.
mail-confirm-email-subject = Confirma o teu endereço de e-mail
mail-confirm-email =
    Este endereço foi indicado para uma conta Lumaro. Se a conta é tua, confirma o endereço:

    { $link }
mail-delete-account-subject = Elimina a tua conta Lumaro
mail-delete-account =
    Para eliminares a tua conta Lumaro, abre esta ligação nas próximas 24 horas:

    { $link }

    Se não pediste isto, podes ignorar esta mensagem.
mail-feedback-subject = Comentário sobre a calculadora
mail-new-password-subject = Escolhe uma nova palavra-passe para a Lumaro
mail-new-password =
    Para escolheres uma nova palavra-passe para a tua conta Lumaro, abre esta ligação nas próximas duas horas:

    { $link }

    Se não pediste isto, podes ignorar esta mensagem.
