### What the server says, besides the texts of the page.

## Refusals

email-invalid = โปรดใส่ที่อยู่อีเมลที่ถูกต้อง
email-taken = มีบัญชีที่ใช้อีเมลนี้อยู่แล้ว โปรดเข้าสู่ระบบ
foreign-origin = คำขอนี้มาจากเว็บไซต์อื่น
graph-missing = ไม่มีกราฟที่ที่อยู่นี้
graph-not-in-list = กราฟนี้ไม่อยู่ในรายการของคุณ
hash-taken = บันทึกกราฟไม่ได้ โปรดลองอีกครั้ง
link-ended = ลิงก์นี้หมดอายุหรือถูกใช้ไปแล้ว โปรดขอลิงก์ใหม่
login-wrong = ที่อยู่อีเมลหรือรหัสผ่านไม่ถูกต้อง
name-invalid = โปรดใส่ชื่อที่ยาวไม่เกิน 100 อักขระ
no-room = เซิร์ฟเวอร์เหลือที่ว่างน้อย จึงบันทึกเฉพาะกราฟของผู้ที่เข้าสู่ระบบ
no-room-unconfirmed = เซิร์ฟเวอร์เหลือที่ว่างน้อย จึงบันทึกเฉพาะกราฟของผู้ที่มีที่อยู่อีเมลที่ยืนยันแล้ว
not-signed-in = โปรดเข้าสู่ระบบก่อน
nothing-here = ไม่มีอะไรที่ที่อยู่นี้
other-user = ขณะนี้มีผู้อื่นเข้าสู่ระบบอยู่ จึงไม่ได้บันทึกอะไร
password-short = โปรดตั้งรหัสผ่านอย่างน้อย 8 อักขระ
request-incomplete = เซิร์ฟเวอร์อ่านคำขอนี้ไม่ได้ โปรดลองอีกครั้ง
request-too-big = กราฟนี้ใหญ่เกินกว่าจะส่งได้ ลองใช้รูปภาพที่เล็กลง
server-error = เซิร์ฟเวอร์เกิดข้อผิดพลาด โปรดลองอีกครั้งภายหลัง
title-too-long = โปรดตั้งชื่อกราฟไม่เกิน 140 อักขระ
too-many-attempts = ลองหลายครั้งเกินไป โปรดรอ { $minutes } นาที

## Where the script of the page is missing

calculator-not-loaded = โหลดเครื่องคำนวณไม่ได้ โปรดตรวจสอบการเชื่อมต่ออินเทอร์เน็ต

## Windows for signing in through another site

sign-in-done = เข้าสู่ระบบแล้ว
sign-in-failed = เข้าสู่ระบบด้วย { $provider } ไม่สำเร็จ โปรดลองอีกครั้ง
sign-in-missing = ที่นี่เข้าสู่ระบบด้วย { $provider } ไม่ได้
sign-in-no-email = บัญชีของคุณไม่มีที่อยู่อีเมลที่ยืนยันแล้ว
window-closes = หน้าต่างนี้จะปิดเอง

## Pages behind mailed links

confirm-email-button = นี่คืออีเมลของฉัน
confirm-email-done = ขอบคุณ! ยืนยันที่อยู่อีเมลของคุณแล้ว
confirm-email-title = ยืนยันที่อยู่อีเมล
delete-button = ลบบัญชีของฉัน
delete-done = บัญชีของคุณจะถูกลบ
delete-text = เราจะเก็บข้อมูลของคุณไว้ 30 วัน ถ้าคุณเข้าสู่ระบบภายในช่วงนี้ บัญชีจะยังอยู่
delete-title = ลบบัญชี Lumaro หรือไม่
earlier-graphs-drop = ไม่ใช่ นำออกจากรายการ
earlier-graphs-keep = ใช่ เก็บไว้
earlier-graphs-text = กราฟเหล่านี้บันทึกไว้ในบัญชีที่ใช้อีเมล { $email } ก่อนที่จะมีการยืนยันอีเมลนี้
earlier-graphs-title = กราฟเหล่านี้เป็นของคุณหรือไม่
new-link-done = หากมีบัญชีที่ใช้อีเมลนี้ ลิงก์กำลังจะไปถึง
new-link-label = อีเมลของบัญชี
new-link-title = ส่งลิงก์ใหม่
new-password-button = บันทึกและเข้าสู่ระบบ
new-password-label = รหัสผ่านใหม่ (อย่างน้อย 8 อักขระ)
new-password-title = ตั้งรหัสผ่านใหม่
open-calculator = เปิดเครื่องคำนวณ

## Mails

mail-change-email-subject = เปลี่ยนที่อยู่อีเมลของ Lumaro
mail-change-email =
    หากต้องการตั้งที่อยู่อีเมลและรหัสผ่านใหม่ให้บัญชี Lumaro โปรดเปิดลิงก์นี้ภายในสองชั่วโมง:

    { $link }

    ถ้าคุณไม่ได้ขอเรื่องนี้ โปรดไม่ต้องสนใจข้อความนี้
mail-confirm-email-subject = ยืนยันที่อยู่อีเมล
mail-confirm-email =
    มีการใช้อีเมลนี้สำหรับบัญชี Lumaro ถ้าเป็นบัญชีของคุณ โปรดยืนยันที่อยู่อีเมล:

    { $link }
mail-delete-account-subject = ลบบัญชี Lumaro
mail-delete-account =
    หากต้องการลบบัญชี Lumaro โปรดเปิดลิงก์นี้ภายในหนึ่งวัน:

    { $link }

    ถ้าคุณไม่ได้ขอเรื่องนี้ โปรดไม่ต้องสนใจข้อความนี้
mail-feedback-subject = ความคิดเห็นเกี่ยวกับเครื่องคำนวณ
mail-new-password-subject = ตั้งรหัสผ่านใหม่สำหรับ Lumaro
mail-new-password =
    หากต้องการตั้งรหัสผ่านใหม่ให้บัญชี Lumaro โปรดเปิดลิงก์นี้ภายในสองชั่วโมง:

    { $link }

    ถ้าคุณไม่ได้ขอเรื่องนี้ โปรดไม่ต้องสนใจข้อความนี้
