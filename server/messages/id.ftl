### What the server says, besides the texts of the page.

## Refusals

email-invalid = Masukkan alamat email yang valid.
email-taken = Sudah ada akun dengan alamat email ini. Silakan masuk.
foreign-origin = Permintaan ini berasal dari situs lain.
graph-missing = Tidak ada grafik di alamat ini.
graph-not-in-list = Grafik ini tidak ada di daftar Anda.
hash-taken = Grafik gagal disimpan. Coba lagi.
link-ended = Tautan ini sudah kedaluwarsa atau sudah dipakai. Mintalah yang baru.
login-wrong = Alamat email atau kata sandi salah.
name-invalid = Masukkan nama paling banyak 100 karakter.
no-room = Ruang di server hampir habis, jadi hanya grafik pengguna yang masuk yang disimpan.
no-room-unconfirmed = Ruang di server hampir habis, jadi hanya grafik pengguna dengan alamat email terkonfirmasi yang disimpan.
not-signed-in = Masuklah terlebih dahulu.
nothing-here = Tidak ada apa-apa di alamat ini.
other-user = Sekarang orang lain yang masuk. Tidak ada yang disimpan.
password-short = Pilih kata sandi minimal 8 karakter.
request-incomplete = Server tidak dapat membaca permintaan ini. Coba lagi.
request-too-big = Grafik ini terlalu besar untuk dikirim. Gambar yang lebih kecil mungkin membantu.
server-error = Terjadi masalah di server. Coba lagi nanti.
title-too-long = Pilih judul paling banyak 140 karakter.
too-many-attempts = Terlalu banyak percobaan. Tunggu { $minutes } menit.

## Where the script of the page is missing

calculator-not-loaded = Kalkulator gagal dimuat. Periksa koneksi internet Anda.

## Windows for signing in through another site

sign-in-done = Anda sudah masuk.
sign-in-failed = Gagal masuk dengan { $provider }. Coba lagi.
sign-in-missing = Masuk dengan { $provider } tidak tersedia di sini.
sign-in-no-email = Akun Anda tidak memiliki alamat email yang terkonfirmasi.
window-closes = Jendela ini menutup sendiri.

## Pages behind mailed links

confirm-email-button = Ini alamat saya
confirm-email-done = Terima kasih! Alamat email Anda sudah dikonfirmasi.
confirm-email-title = Konfirmasi alamat email Anda
delete-button = Hapus akun saya
delete-done = Akun Anda akan dihapus.
delete-text = Data Anda kami simpan selama 30 hari. Jika Anda masuk dalam waktu itu, akun Anda tetap ada.
delete-title = Hapus akun Lumaro Anda?
earlier-graphs-drop = Tidak, hapus dari daftar saya
earlier-graphs-keep = Ya, simpan
earlier-graphs-text = Grafik ini disimpan di akun dengan alamat Anda, { $email }, sebelum ada yang mengonfirmasi alamat itu.
earlier-graphs-title = Apakah grafik ini milik Anda?
new-link-done = Jika ada akun dengan alamat ini, tautannya sedang dikirim.
new-link-label = Alamat email akun
new-link-title = Kirim tautan baru
new-password-button = Simpan dan masuk
new-password-label = Kata sandi baru (minimal 8 karakter)
new-password-title = Pilih kata sandi baru
open-calculator = Buka kalkulator

## Mails

mail-change-email-subject = Ubah alamat email Lumaro Anda
mail-change-email =
    Untuk memberi akun Lumaro Anda alamat email dan kata sandi baru, buka tautan ini dalam dua jam:

    { $link }

    Jika Anda tidak meminta ini, abaikan pesan ini.
mail-confirm-email-subject = Konfirmasi alamat email Anda
mail-confirm-email =
    Alamat ini dicantumkan untuk sebuah akun Lumaro. Jika akun itu milik Anda, konfirmasikan alamatnya:

    { $link }
mail-delete-account-subject = Hapus akun Lumaro Anda
mail-delete-account =
    Untuk menghapus akun Lumaro Anda, buka tautan ini dalam satu hari:

    { $link }

    Jika Anda tidak meminta ini, abaikan pesan ini.
mail-feedback-subject = Masukan tentang kalkulator
mail-new-password-subject = Pilih kata sandi Lumaro baru
mail-new-password =
    Untuk memilih kata sandi baru akun Lumaro Anda, buka tautan ini dalam dua jam:

    { $link }

    Jika Anda tidak meminta ini, abaikan pesan ini.
