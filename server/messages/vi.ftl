### What the server says, besides the texts of the page.

## Refusals

email-invalid = Hãy nhập địa chỉ email hợp lệ.
email-taken = Đã có tài khoản với địa chỉ email này. Hãy đăng nhập.
foreign-origin = Yêu cầu này đến từ một trang khác.
graph-missing = Không có đồ thị nào ở địa chỉ này.
graph-not-in-list = Đồ thị này không có trong danh sách của bạn.
hash-taken = Không lưu được đồ thị. Hãy thử lại.
link-ended = Liên kết này đã hết hạn hoặc đã được dùng. Hãy yêu cầu liên kết mới.
login-wrong = Địa chỉ email hoặc mật khẩu không đúng.
name-invalid = Hãy nhập tên dài nhất 100 ký tự.
no-room = Máy chủ sắp hết chỗ nên chỉ lưu đồ thị của người đã đăng nhập.
no-room-unconfirmed = Máy chủ sắp hết chỗ nên chỉ lưu đồ thị của người có địa chỉ email đã xác nhận.
not-signed-in = Hãy đăng nhập trước.
nothing-here = Không có gì ở địa chỉ này.
other-user = Hiện có người khác đăng nhập. Chưa lưu gì cả.
password-short = Hãy chọn mật khẩu có ít nhất 8 ký tự.
request-incomplete = Máy chủ không đọc được yêu cầu này. Hãy thử lại.
request-too-big = Đồ thị này quá lớn để gửi. Hãy thử dùng hình ảnh nhỏ hơn.
server-error = Máy chủ đã gặp lỗi. Hãy thử lại sau.
title-too-long = Hãy chọn tiêu đề dài nhất 140 ký tự.
too-many-attempts = Quá nhiều lần thử. Hãy đợi { $minutes } phút.

## Where the script of the page is missing

calculator-not-loaded = Không tải được máy tính. Hãy kiểm tra kết nối internet.

## Windows for signing in through another site

sign-in-done = Bạn đã đăng nhập.
sign-in-failed = Không đăng nhập được bằng { $provider }. Hãy thử lại.
sign-in-missing = Ở đây không đăng nhập được bằng { $provider }.
sign-in-no-email = Tài khoản của bạn không có địa chỉ email đã xác nhận.
window-closes = Cửa sổ này sẽ tự đóng.

## Pages behind mailed links

confirm-email-button = Đây là địa chỉ của tôi
confirm-email-done = Cảm ơn bạn! Địa chỉ email của bạn đã được xác nhận.
confirm-email-title = Xác nhận địa chỉ email của bạn
delete-button = Xóa tài khoản của tôi
delete-done = Tài khoản của bạn sẽ bị xóa.
delete-text = Chúng tôi giữ dữ liệu của bạn trong 30 ngày. Nếu bạn đăng nhập trong thời gian đó, tài khoản sẽ được giữ lại.
delete-title = Xóa tài khoản Lumaro của bạn?
earlier-graphs-drop = Không, bỏ khỏi danh sách của tôi
earlier-graphs-keep = Có, giữ lại
earlier-graphs-text = Các đồ thị này được lưu trong một tài khoản có địa chỉ của bạn, { $email }, trước khi có ai xác nhận địa chỉ đó.
earlier-graphs-title = Đây có phải là đồ thị của bạn không?
new-link-done = Nếu có tài khoản với địa chỉ này, liên kết đang được gửi đến.
new-link-label = Địa chỉ email của tài khoản
new-link-title = Gửi liên kết mới
new-password-button = Lưu và đăng nhập
new-password-label = Mật khẩu mới (ít nhất 8 ký tự)
new-password-title = Chọn mật khẩu mới
open-calculator = Mở máy tính

## Mails

mail-change-email-subject = Đổi địa chỉ email Lumaro
mail-change-email =
    Để đặt địa chỉ email và mật khẩu mới cho tài khoản Lumaro, hãy mở liên kết này trong vòng hai giờ:

    { $link }

    Nếu bạn không yêu cầu việc này, hãy bỏ qua thư này.
mail-confirm-email-subject = Xác nhận địa chỉ email của bạn
mail-confirm-email =
    Địa chỉ này đã được dùng cho một tài khoản Lumaro. Nếu đó là tài khoản của bạn, hãy xác nhận địa chỉ:

    { $link }
mail-delete-account-subject = Xóa tài khoản Lumaro
mail-delete-account =
    Để xóa tài khoản Lumaro, hãy mở liên kết này trong vòng một ngày:

    { $link }

    Nếu bạn không yêu cầu việc này, hãy bỏ qua thư này.
mail-feedback-subject = Góp ý về máy tính
mail-new-password-subject = Chọn mật khẩu Lumaro mới
mail-new-password =
    Để chọn mật khẩu mới cho tài khoản Lumaro, hãy mở liên kết này trong vòng hai giờ:

    { $link }

    Nếu bạn không yêu cầu việc này, hãy bỏ qua thư này.
