### What the server says, besides the texts of the page.

## Refusals

email-invalid = Geçerli bir e-posta adresi girin.
email-taken = Bu e-posta adresiyle bir hesap zaten var. Giriş yapın.
foreign-origin = Bu istek başka bir siteden geldi.
graph-missing = Bu adreste grafik yok.
graph-not-in-list = Bu grafik sizin listenizde değil.
hash-taken = Grafik kaydedilemedi. Yeniden deneyin.
link-ended = Bu bağlantının süresi doldu veya bağlantı zaten kullanıldı. Yenisini isteyin.
login-wrong = E-posta adresi veya şifre yanlış.
name-invalid = En çok 100 karakterlik bir ad girin.
no-room = Sunucuda az yer kaldı, yalnızca giriş yapmış kişilerin grafikleri kaydediliyor.
no-room-unconfirmed = Sunucuda az yer kaldı, yalnızca onaylanmış e-posta adresi olan kişilerin grafikleri kaydediliyor.
not-signed-in = Önce giriş yapın.
nothing-here = Bu adreste bir şey yok.
other-user = Şimdi başka biri giriş yapmış durumda. Hiçbir şey kaydedilmedi.
password-short = En az 8 karakterlik bir şifre seçin.
request-incomplete = Sunucu bu isteği okuyamadı. Yeniden deneyin.
request-too-big = Bu grafik gönderilemeyecek kadar büyük. Daha küçük görseller işe yarayabilir.
server-error = Sunucuda bir sorun oluştu. Daha sonra yeniden deneyin.
title-too-long = En çok 140 karakterlik bir başlık seçin.
too-many-attempts = Çok fazla deneme yapıldı. { $minutes } dakika bekleyin.

## Where the script of the page is missing

calculator-not-loaded = Hesap makinesi yüklenemedi. İnternet bağlantınızı denetleyin.

## Windows for signing in through another site

sign-in-done = Giriş yaptınız.
sign-in-failed = { $provider } ile giriş yapılamadı. Yeniden deneyin.
sign-in-missing = Burada { $provider } ile giriş yapılamıyor.
sign-in-no-email = Hesabınızda onaylanmış bir e-posta adresi yok.
window-closes = Bu pencere kendiliğinden kapanır.

## Pages behind mailed links

confirm-email-button = Bu benim adresim
confirm-email-done = Teşekkürler! E-posta adresiniz onaylandı.
confirm-email-title = E-posta adresinizi onaylayın
delete-button = Hesabımı sil
delete-done = Hesabınız silinecek.
delete-text = Verilerinizi 30 gün saklarız. Bu süre içinde giriş yaparsanız hesabınız kalır.
delete-title = Lumaro hesabınız silinsin mi?
earlier-graphs-drop = Hayır, listemden çıkar
earlier-graphs-keep = Evet, kalsın
earlier-graphs-text = Bunlar, adresiniz { $email } henüz kimse tarafından onaylanmadan önce bu adresli bir hesaba kaydedildi.
earlier-graphs-title = Bu grafikler sizin mi?
new-link-done = Bu adresle bir hesap varsa bağlantı yolda.
new-link-label = Hesabın e-posta adresi
new-link-title = Yeni bağlantı gönder
new-password-button = Kaydet ve giriş yap
new-password-label = Yeni şifre (en az 8 karakter)
new-password-title = Yeni bir şifre seçin
open-calculator = Hesap makinesini aç

## Mails

mail-change-email-subject = Lumaro e-posta adresinizi değiştirin
mail-change-email =
    Lumaro hesabınıza yeni bir e-posta adresi ve şifre vermek için iki saat içinde bu bağlantıyı açın:

    { $link }

    Bunu siz istemediyseniz bu mesajı dikkate almayın.
mail-confirm-email-subject = E-posta adresinizi onaylayın
mail-confirm-email =
    Bu adres bir Lumaro hesabı için verildi. Hesap sizinse adresi onaylayın:

    { $link }
mail-delete-account-subject = Lumaro hesabınızı silin
mail-delete-account =
    Lumaro hesabınızı silmek için bir gün içinde bu bağlantıyı açın:

    { $link }

    Bunu siz istemediyseniz bu mesajı dikkate almayın.
mail-feedback-subject = Hesap makinesi hakkında görüş
mail-new-password-subject = Yeni bir Lumaro şifresi seçin
mail-new-password =
    Lumaro hesabınıza yeni bir şifre seçmek için iki saat içinde bu bağlantıyı açın:

    { $link }

    Bunu siz istemediyseniz bu mesajı dikkate almayın.
