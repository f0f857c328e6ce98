### What the server says, besides the texts of the page.

## Refusals

email-invalid = 正しいメールアドレスを入力してください。
email-taken = このメールアドレスのアカウントはすでにあります。ログインしてください。
foreign-origin = この要求は別のサイトから送られました。
graph-missing = このアドレスにグラフはありません。
graph-not-in-list = このグラフはあなたの一覧にありません。
hash-taken = グラフを保存できませんでした。もう一度お試しください。
link-ended = このリンクは期限が切れたか、すでに使われています。新しいリンクを申し込んでください。
login-wrong = メールアドレスかパスワードが違います。
name-invalid = 名前は 100 文字までで入力してください。
no-room = サーバーの空きが少ないため、ログインしている人のグラフだけを保存しています。
no-room-unconfirmed = サーバーの空きが少ないため、メールアドレスを確認済みの人のグラフだけを保存しています。
not-signed-in = 先にログインしてください。
nothing-here = このアドレスには何もありません。
other-user = 現在は別の人がログインしています。何も保存されませんでした。
password-short = パスワードは 8 文字以上にしてください。
request-incomplete = サーバーがこの要求を読み取れませんでした。もう一度お試しください。
request-too-big = このグラフは大きすぎて送れません。画像を小さくしてみてください。
server-error = サーバーで問題が起きました。後でもう一度お試しください。
title-too-long = タイトルは 140 文字までにしてください。
too-many-attempts = 試行が多すぎます。{ $minutes } 分待ってください。

## Where the script of the page is missing

calculator-not-loaded = 計算機を読み込めませんでした。インターネットの接続を確かめてください。

## Windows for signing in through another site

sign-in-done = ログインしました。
sign-in-failed = { $provider } でログインできませんでした。もう一度お試しください。
sign-in-missing = ここでは { $provider } でログインできません。
sign-in-no-email = このアカウントには確認済みのメールアドレスがありません。
window-closes = このウィンドウは自動的に閉じます。

## Pages behind mailed links

confirm-email-button = これは私のアドレスです
confirm-email-done = ありがとうございます！メールアドレスを確認しました。
confirm-email-title = メールアドレスの確認
delete-button = 自分のアカウントを削除
delete-done = アカウントは削除されます。
delete-text = データは 30 日間保管します。その間にログインすれば、アカウントは残ります。
delete-title = Lumaro のアカウントを削除しますか？
earlier-graphs-drop = いいえ、一覧から外します
earlier-graphs-keep = はい、残します
earlier-graphs-text = { $email } のアカウントに、このアドレスが確認される前に保存されたものです。
earlier-graphs-title = これらのグラフはご自身のものですか？
new-link-done = このアドレスのアカウントがあれば、まもなくリンクが届きます。
new-link-label = アカウントのメールアドレス
new-link-title = 新しいリンクを送る
new-password-button = 保存してログイン
new-password-label = 新しいパスワード（8 文字以上）
new-password-title = 新しいパスワードの設定
open-calculator = 計算機を開く

## Mails

mail-change-email-subject = Lumaro のメールアドレスの変更
mail-change-email =
    Lumaro のアカウントに新しいメールアドレスとパスワードを設定するには、2 時間以内にこのリンクを開いてください：

    { $link }

    お心当たりがない場合は、このメールを無視してください。
mail-confirm-email-subject = メールアドレスの確認
mail-confirm-email =
    このアドレスが Lumaro のアカウントに登録されました。ご自分のアカウントでしたら、アドレスを確認してください：

    { $link }
mail-delete-account-subject = Lumaro のアカウントの削除
mail-delete-account =
    Lumaro のアカウントを削除するには、1 日以内にこのリンクを開いてください：

    { $link }

    お心当たりがない場合は、このメールを無視してください。
mail-feedback-subject = 計算機についてのご意見
mail-new-password-subject = Lumaro の新しいパスワードの設定
mail-new-password =
    Lumaro のアカウントに新しいパスワードを設定するには、2 時間以内にこのリンクを開いてください：

    { $link }

    お心当たりがない場合は、このメールを無視してください。
