### What the server says, besides the texts of the page.

## Refusals

email-invalid = 请输入有效的电子邮箱。
email-taken = 此电子邮箱已有账户。请登录。
foreign-origin = 此请求来自其他网站。
graph-missing = 此地址没有图形。
graph-not-in-list = 此图形不在你的列表中。
hash-taken = 图形未能保存。请重试。
link-ended = 此链接已过期或已使用过。请重新申请。
login-wrong = 电子邮箱或密码不正确。
name-invalid = 请输入不超过 100 个字符的姓名。
no-room = 服务器空间不足，只保存已登录用户的图形。
no-room-unconfirmed = 服务器空间不足，只保存电子邮箱已确认的用户的图形。
not-signed-in = 请先登录。
nothing-here = 此地址没有内容。
other-user = 现在登录的是另一个人。没有保存任何内容。
password-short = 请设置至少 8 个字符的密码。
request-incomplete = 服务器无法读取此请求。请重试。
request-too-big = 此图形太大，无法发送。使用较小的图片可能有帮助。
server-error = 服务器出现问题。请稍后再试。
title-too-long = 请输入不超过 140 个字符的标题。
too-many-attempts = 尝试次数过多。请等 { $minutes } 分钟。

## Where the script of the page is missing

calculator-not-loaded = 计算器加载失败。请检查网络连接。

## Windows for signing in through another site

sign-in-done = 你已登录。
sign-in-failed = 使用 { $provider } 登录未成功。请重试。
sign-in-missing = 此处不能使用 { $provider } 登录。
sign-in-no-email = 你的账户没有已确认的电子邮箱。
window-closes = 此窗口会自动关闭。

## Pages behind mailed links

confirm-email-button = 这是我的邮箱
confirm-email-done = 谢谢！你的电子邮箱已确认。
confirm-email-title = 确认电子邮箱
delete-button = 删除我的账户
delete-done = 你的账户将被删除。
delete-text = 我们会将数据保留 30 天。在此期间登录，账户就会保留。
delete-title = 要删除 Lumaro 账户吗？
earlier-graphs-drop = 不是，从我的列表中移除
earlier-graphs-keep = 是，保留
earlier-graphs-text = 这些图形在电子邮箱 { $email } 得到确认之前，就保存在使用该邮箱的账户中。
earlier-graphs-title = 这些图形是你的吗？
new-link-done = 如果此电子邮箱已有账户，链接很快就会送达。
new-link-label = 账户的电子邮箱
new-link-title = 发送新链接
new-password-button = 保存并登录
new-password-label = 新密码（至少 8 个字符）
new-password-title = 设置新密码
open-calculator = 打开计算器

## Mails

mail-change-email-subject = 更改 Lumaro 账户的电子邮箱
mail-change-email =
    要为你的 Lumaro 账户设置新的电子邮箱和密码，请在两小时内打开此链接：

    { $link }

    如果这不是你本人的申请，可以忽略此邮件。
mail-confirm-email-subject = 确认电子邮箱
mail-confirm-email =
    有人用此邮箱注册了 Lumaro 账户。如果是你本人，请确认邮箱：

    { $link }
mail-delete-account-subject = 删除 Lumaro 账户
mail-delete-account =
    要删除你的 Lumaro 账户，请在一天内打开此链接：

    { $link }

    如果这不是你本人的申请，可以忽略此邮件。
mail-feedback-subject = 关于计算器的反馈
mail-new-password-subject = 设置新的 Lumaro 密码
mail-new-password =
    要为你的 Lumaro 账户设置新密码，请在两小时内打开此链接：

    { $link }

    如果这不是你本人的申请，可以忽略此邮件。
