### What the server says, besides the texts of the page.

## Refusals

email-invalid = Введіть правильну адресу ел. пошти.
email-taken = Обліковий запис із цією адресою вже є. Увійдіть.
foreign-origin = Цей запит надійшов з іншого сайту.
graph-missing = За цією адресою немає графіка.
graph-not-in-list = Цього графіка немає у вашому списку.
hash-taken = Не вдалося зберегти графік. Спробуйте ще раз.
link-ended = Термін цього посилання минув, або його вже використано. Попросіть нове.
login-wrong = Неправильна адреса ел. пошти або пароль.
name-invalid = Введіть ім’я, не довше за 100 символів.
no-room = На сервері мало місця: зберігаються лише графіки тих, хто ввійшов.
no-room-unconfirmed = На сервері мало місця: зберігаються лише графіки тих, у кого підтверджено адресу ел. пошти.
not-signed-in = Спочатку увійдіть.
nothing-here = За цією адресою нічого немає.
other-user = Зараз увійшов хтось інший. Нічого не збережено.
password-short = Виберіть пароль, не коротший за 8 символів.
request-incomplete = Сервер не зміг прочитати цей запит. Спробуйте ще раз.
request-too-big = Графік завеликий, щоб його надіслати. Спробуйте зменшити зображення.
server-error = На сервері щось пішло не так. Спробуйте пізніше.
title-too-long = Виберіть назву, не довшу за 140 символів.
too-many-attempts = Забагато спроб. Зачекайте, хвилин: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Не вдалося завантажити калькулятор. Перевірте підключення до інтернету.

## Windows for signing in through another site

sign-in-done = Ви ввійшли.
sign-in-failed = Не вдалося увійти через { $provider }. Спробуйте ще раз.
sign-in-missing = Тут не можна увійти через { $provider }.
sign-in-no-email = У вашому обліковому записі немає підтвердженої адреси ел. пошти.
window-closes = Це вікно закриється саме.

## Pages behind mailed links

confirm-email-button = Це моя адреса
confirm-email-done = Дякуємо! Адресу ел. пошти підтверджено.
confirm-email-title = Підтвердьте адресу ел. пошти
delete-button = Вилучити мій обліковий запис
delete-done = Ваш обліковий запис буде вилучено.
delete-text = Ми зберігаємо ваші дані 30 днів. Якщо за цей час ви ввійдете, обліковий запис залишиться.
delete-title = Вилучити обліковий запис Lumaro?
earlier-graphs-drop = Ні, прибрати з мого списку
earlier-graphs-keep = Так, залишити
earlier-graphs-text = Їх збережено в обліковому записі з вашою адресою { $email } до того, як цю адресу хтось підтвердив.
earlier-graphs-title = Це ваші графіки?
new-link-done = Якщо обліковий запис із цією адресою є, посилання вже в дорозі.
new-link-label = Адреса ел. пошти облікового запису
new-link-title = Надіслати нове посилання
new-password-button = Зберегти й увійти
new-password-label = Новий пароль (не коротший за 8 символів)
new-password-title = Виберіть новий пароль
open-calculator = Відкрити калькулятор

## Mails

mail-change-email-subject = Зміна адреси ел. пошти в Lumaro
mail-change-email =
    Щоб задати для облікового запису Lumaro нову адресу й пароль, відкрийте це посилання протягом двох годин:

    { $link }

    Якщо ви про це не просили, не зважайте на цей лист.
mail-confirm-email-subject = Підтвердьте адресу ел. пошти
mail-confirm-email =
    Цю адресу вказано для облікового запису Lumaro. Якщо він ваш, підтвердьте адресу:

    { $link }
mail-delete-account-subject = Вилучення облікового запису Lumaro
mail-delete-account =
    Щоб вилучити обліковий запис Lumaro, відкрийте це посилання протягом доби:

    { $link }

    Якщо ви про це не просили, не зважайте на цей лист.
mail-feedback-subject = Відгук про калькулятор
mail-new-password-subject = Новий пароль для Lumaro
mail-new-password =
    Щоб вибрати новий пароль для облікового запису Lumaro, відкрийте це посилання протягом двох годин:

    { $link }

    Якщо ви про це не просили, не зважайте на цей лист.
