### What the server says, besides the texts of the page.

## Refusals

email-invalid = Введите правильный адрес эл. почты.
email-taken = Аккаунт с этим адресом уже есть. Войдите.
foreign-origin = Этот запрос пришёл с другого сайта.
graph-missing = По этому адресу нет графика.
graph-not-in-list = Этого графика нет в вашем списке.
hash-taken = Не удалось сохранить график. Попробуйте ещё раз.
link-ended = Срок этой ссылки истёк, или она уже использована. Запросите новую.
login-wrong = Неверный адрес эл. почты или пароль.
name-invalid = Введите имя не длиннее 100 символов.
no-room = На сервере мало места: сохраняются только графики тех, кто вошёл.
no-room-unconfirmed = На сервере мало места: сохраняются только графики тех, у кого подтверждён адрес эл. почты.
not-signed-in = Сначала войдите.
nothing-here = По этому адресу ничего нет.
other-user = Сейчас вошёл кто-то другой. Ничего не сохранено.
password-short = Выберите пароль не короче 8 символов.
request-incomplete = Сервер не смог прочитать этот запрос. Попробуйте ещё раз.
request-too-big = График слишком велик для отправки. Попробуйте уменьшить изображения.
server-error = На сервере что-то пошло не так. Попробуйте позже.
title-too-long = Выберите название не длиннее 140 символов.
too-many-attempts = Слишком много попыток. Подождите, минут: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Не удалось загрузить калькулятор. Проверьте подключение к интернету.

## Windows for signing in through another site

sign-in-done = Вы вошли.
sign-in-failed = Не удалось войти через { $provider }. Попробуйте ещё раз.
sign-in-missing = Здесь нельзя войти через { $provider }.
sign-in-no-email = В вашем аккаунте нет подтверждённого адреса эл. почты.
window-closes = Это окно закроется само.

## Pages behind mailed links

confirm-email-button = Это мой адрес
confirm-email-done = Спасибо! Адрес эл. почты подтверждён.
confirm-email-title = Подтвердите адрес эл. почты
delete-button = Удалить мой аккаунт
delete-done = Ваш аккаунт будет удалён.
delete-text = Мы храним ваши данные 30 дней. Если за это время вы войдёте, аккаунт останется.
delete-title = Удалить аккаунт Lumaro?
earlier-graphs-drop = Нет, убрать из моего списка
earlier-graphs-keep = Да, оставить
earlier-graphs-text = Они сохранены в аккаунте с вашим адресом { $email } до того, как этот адрес кто-либо подтвердил.
earlier-graphs-title = Это ваши графики?
new-link-done = Если аккаунт с этим адресом есть, ссылка уже в пути.
new-link-label = Адрес эл. почты аккаунта
new-link-title = Отправить новую ссылку
new-password-button = Сохранить и войти
new-password-label = Новый пароль (не короче 8 символов)
new-password-title = Выберите новый пароль
open-calculator = Открыть калькулятор

## Mails

mail-change-email-subject = Смена адреса эл. почты в Lumaro
mail-change-email =
    Чтобы задать для аккаунта Lumaro новый адрес и пароль, откройте эту ссылку в течение двух часов:

    { $link }

    Если вы об этом не просили, не обращайте внимания на это письмо.
mail-confirm-email-subject = Подтвердите адрес эл. почты
mail-confirm-email =
    Этот адрес указан для аккаунта Lumaro. Если аккаунт ваш, подтвердите адрес:

    { $link }
mail-delete-account-subject = Удаление аккаунта Lumaro
mail-delete-account =
    Чтобы удалить аккаунт Lumaro, откройте эту ссылку в течение суток:

    { $link }

    Если вы об этом не просили, не обращайте внимания на это письмо.
mail-feedback-subject = Отзыв о калькуляторе
mail-new-password-subject = Новый пароль для Lumaro
mail-new-password =
    Чтобы выбрать новый пароль для аккаунта Lumaro, откройте эту ссылку в течение двух часов:

    { $link }

    Если вы об этом не просили, не обращайте внимания на это письмо.
