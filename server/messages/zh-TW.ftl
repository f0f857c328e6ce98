### What the server says, besides the texts of the page.

## Refusals

email-invalid = 請輸入有效的電子郵件地址。
email-taken = 此電子郵件地址已有帳號。請登入。
foreign-origin = 此請求來自其他網站。
graph-missing = 此網址沒有圖形。
graph-not-in-list = 此圖形不在你的清單中。
hash-taken = 圖形未能儲存。請重試。
link-ended = 此連結已過期或已使用過。請重新申請。
login-wrong = 電子郵件地址或密碼不正確。
name-invalid = 請輸入不超過 100 個字元的姓名。
no-room = 伺服器空間不足，只儲存已登入使用者的圖形。
no-room-unconfirmed = 伺服器空間不足，只儲存電子郵件地址已確認的使用者的圖形。
not-signed-in = 請先登入。
nothing-here = 此網址沒有內容。
other-user = 現在登入的是另一個人。沒有儲存任何內容。
password-short = 請設定至少 8 個字元的密碼。
request-incomplete = 伺服器無法讀取此請求。請重試。
request-too-big = 此圖形太大，無法傳送。使用較小的圖片可能有幫助。
server-error = 伺服器出現問題。請稍後再試。
title-too-long = 請輸入不超過 140 個字元的標題。
too-many-attempts = 嘗試次數過多。請等 { $minutes } 分鐘。

## Where the script of the page is missing

calculator-not-loaded = 計算機載入失敗。請檢查網路連線。

## Windows for signing in through another site

sign-in-done = 你已登入。
sign-in-failed = 使用 { $provider } 登入未成功。請重試。
sign-in-missing = 此處不能使用 { $provider } 登入。
sign-in-no-email = 你的帳號沒有已確認的電子郵件地址。
window-closes = 此視窗會自動關閉。

## Pages behind mailed links

confirm-email-button = 這是我的信箱
confirm-email-done = 謝謝！你的電子郵件地址已確認。
confirm-email-title = 確認電子郵件地址
delete-button = 刪除我的帳號
delete-done = 你的帳號將被刪除。
delete-text = 我們會將資料保留 30 天。在此期間登入，帳號就會保留。
delete-title = 要刪除 Lumaro 帳號嗎？
earlier-graphs-drop = 不是，從我的清單移除
earlier-graphs-keep = 是，保留
earlier-graphs-text = 這些圖形在電子郵件地址 { $email } 獲得確認之前，就儲存在使用該地址的帳號中。
earlier-graphs-title = 這些圖形是你的嗎？
new-link-done = 如果此電子郵件地址已有帳號，連結很快就會送達。
new-link-label = 帳號的電子郵件地址
new-link-title = 傳送新連結
new-password-button = 儲存並登入
new-password-label = 新密碼（至少 8 個字元）
new-password-title = 設定新密碼
open-calculator = 開啟計算機

## Mails

mail-change-email-subject = 更改 Lumaro 帳號的電子郵件地址
mail-change-email =
    要為你的 Lumaro 帳號設定新的電子郵件地址和密碼，請在兩小時內開啟此連結：

    { $link }

    如果這不是你本人的申請，可以忽略此郵件。
mail-confirm-email-subject = 確認電子郵件地址
mail-confirm-email =
    有人用此信箱註冊了 Lumaro 帳號。如果是你本人，請確認信箱：

    { $link }
mail-delete-account-subject = 刪除 Lumaro 帳號
mail-delete-account =
    要刪除你的 Lumaro 帳號，請在一天內開啟此連結：

    { $link }

    如果這不是你本人的申請，可以忽略此郵件。
mail-feedback-subject = 關於計算機的意見
mail-new-password-subject = 設定新的 Lumaro 密碼
mail-new-password =
    要為你的 Lumaro 帳號設定新密碼，請在兩小時內開啟此連結：

    { $link }

    如果這不是你本人的申請，可以忽略此郵件。
