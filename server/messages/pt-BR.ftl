### What the server says, besides the texts of the page.

## Refusals

email-invalid = Digite um endereço de e-mail válido.
email-taken = Já existe uma conta com este endereço de e-mail. Entre na sua conta.
foreign-origin = Esta solicitação veio de outro site.
graph-missing = Não há nenhum gráfico neste endereço.
graph-not-in-list = Este gráfico não está na sua lista.
hash-taken = Não foi possível salvar o gráfico. Tente de novo.
link-ended = Este link expirou ou já foi usado. Peça um novo.
login-wrong = O endereço de e-mail ou a senha está incorreta.
name-invalid = Digite um nome de até 100 caracteres.
no-room = O servidor está com pouco espaço e só salva gráficos de quem entrou na conta.
no-room-unconfirmed = O servidor está com pouco espaço e só salva gráficos de quem tem um endereço de e-mail confirmado.
not-signed-in = Primeiro entre na sua conta.
nothing-here = Não há nada neste endereço.
other-user = Agora há outra pessoa conectada. Nada foi salvo.
password-short = Escolha uma senha de pelo menos 8 caracteres.
request-incomplete = O servidor não conseguiu ler esta solicitação. Tente de novo.
request-too-big = Este gráfico é grande demais para ser enviado. Imagens menores podem ajudar.
server-error = Algo deu errado no servidor. Tente de novo mais tarde.
title-too-long = Escolha um título de até 140 caracteres.
too-many-attempts = Tentativas demais. Minutos de espera: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Falha ao carregar a calculadora. Verifique sua conexão com a internet.

## Windows for signing in through another site

sign-in-done = Você entrou na sua conta.
sign-in-failed = Não foi possível entrar com { $provider }. Tente de novo.
sign-in-missing = Não é possível entrar com { $provider } aqui.
sign-in-no-email = Sua conta não tem um endereço de e-mail confirmado.
window-closes = Esta janela se fecha sozinha.

## Pages behind mailed links

confirm-email-button = Este é o meu endereço
confirm-email-done = Obrigado! Seu endereço de e-mail está confirmado.
confirm-email-title = Confirme seu endereço de e-mail
delete-button = Excluir minha conta
delete-done = Sua conta será excluída.
delete-text = Guardamos seus dados por 30 dias. Se você entrar nesse período, sua conta continua.
delete-title = Excluir sua conta Lumaro?
earlier-graphs-drop = Não, tirar da minha lista
earlier-graphs-keep = Sim, manter
earlier-graphs-text = Eles foram salvos em uma conta com o seu endereço, { $email }, antes que alguém o confirmasse.
earlier-graphs-title = Estes gráficos são seus?
new-link-done = Se houver uma conta com este endereço, o link já está a caminho.
new-link-label = Endereço de e-mail da conta
new-link-title = Enviar um novo link
new-password-button = Salvar e entrar
new-password-label = Nova senha (pelo menos 8 caracteres)
new-password-title = Escolha uma nova senha
open-calculator = Abrir a calculadora

## Mails

mail-change-email-subject = Altere o endereço de e-mail da sua conta Lumaro
mail-change-email =
    Para dar à sua conta Lumaro um novo endereço de e-mail e uma nova senha, abra este link em até duas horas:

    { $link }

    Se você não pediu isso, pode ignorar esta mensagem.
mail-confirm-email-subject = Confirme seu endereço de e-mail
mail-confirm-email =
    Este endereço foi informado para uma conta Lumaro. Se a conta é sua, confirme o endereço:

    { $link }
mail-delete-account-subject = Exclua sua conta Lumaro
mail-delete-account =
    Para excluir sua conta Lumaro, abra este link em até um dia:

    { $link }

    Se você não pediu isso, pode ignorar esta mensagem.
mail-feedback-subject = Comentário sobre a calculadora
mail-new-password-subject = Escolha uma nova senha do Lumaro
mail-new-password =
    Para escolher uma nova senha para sua conta Lumaro, abra este link em até duas horas:

    { $link }

    Se você não pediu isso, pode ignorar esta mensagem.
