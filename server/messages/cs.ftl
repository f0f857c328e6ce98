### What the server says, besides the texts of the page.

## Refusals

email-invalid = Zadejte platnou e-mailovou adresu.
email-taken = Účet s touto e-mailovou adresou už existuje. Přihlaste se.
foreign-origin = Tento požadavek přišel z jiné stránky.
graph-missing = Na této adrese není žádný graf.
graph-not-in-list = Tento graf není ve vašem seznamu.
hash-taken = Graf se nepodařilo uložit. Zkuste to znovu.
link-ended = Platnost odkazu vypršela, nebo už byl použit. Požádejte o nový.
login-wrong = E-mailová adresa nebo heslo není správně.
name-invalid = Zadejte jméno, které má nejvýš 100 znaků.
no-room = Na serveru je málo místa, ukládají se jen grafy přihlášených uživatelů.
no-room-unconfirmed = Na serveru je málo místa, ukládají se jen grafy uživatelů s potvrzenou e-mailovou adresou.
not-signed-in = Nejdřív se přihlaste.
nothing-here = Na této adrese nic není.
other-user = Teď je přihlášený někdo jiný. Nic se neuložilo.
password-short = Zvolte heslo, které má aspoň 8 znaků.
request-incomplete = Server nemohl tento požadavek přečíst. Zkuste to znovu.
request-too-big = Graf je příliš velký na odeslání. Mohou pomoci menší obrázky.
server-error = Na serveru se něco pokazilo. Zkuste to později.
title-too-long = Zvolte název, který má nejvýš 140 znaků.
too-many-attempts = Příliš mnoho pokusů. Počkejte, počet minut: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Kalkulačku se nepodařilo načíst. Zkontrolujte připojení k internetu.

## Windows for signing in through another site

sign-in-done = Jste přihlášení.
sign-in-failed = Přihlášení přes { $provider } se nepodařilo. Zkuste to znovu.
sign-in-missing = Přihlášení přes { $provider } tu není dostupné.
sign-in-no-email = Váš účet nemá potvrzenou e-mailovou adresu.
window-closes = Toto okno se zavře samo.

## Pages behind mailed links

confirm-email-button = Tohle je moje adresa
confirm-email-done = Děkujeme! Vaše e-mailová adresa je potvrzená.
confirm-email-title = Potvrďte e-mailovou adresu
delete-button = Smazat můj účet
delete-done = Váš účet bude smazán.
delete-text = Vaše data uchováme 30 dní. Pokud se během té doby přihlásíte, účet zůstane.
delete-title = Smazat účet Lumaro?
earlier-graphs-drop = Ne, odebrat je z mého seznamu
earlier-graphs-keep = Ano, ponechat
earlier-graphs-text = Byly uloženy v účtu s vaší adresou { $email } dřív, než tuto adresu někdo potvrdil.
earlier-graphs-title = Jsou to vaše grafy?
new-link-done = Pokud k této adrese patří účet, odkaz je už na cestě.
new-link-label = E-mailová adresa účtu
new-link-title = Poslat nový odkaz
new-password-button = Uložit a přihlásit se
new-password-label = Nové heslo (aspoň 8 znaků)
new-password-title = Zvolte nové heslo
open-calculator = Otevřít kalkulačku

## Mails

mail-change-email-subject = Změna e-mailové adresy v Lumaru
mail-change-email =
    Chcete-li účtu Lumaro nastavit novou e-mailovou adresu a heslo, otevřete do dvou hodin tento odkaz:

    { $link }

    Pokud jste o to nežádali, můžete tuto zprávu ignorovat.
mail-confirm-email-subject = Potvrďte e-mailovou adresu
mail-confirm-email =
    Tato adresa byla uvedena u účtu Lumaro. Pokud je účet váš, potvrďte adresu:

    { $link }
mail-delete-account-subject = Smazání účtu Lumaro
mail-delete-account =
    Chcete-li smazat účet Lumaro, otevřete do jednoho dne tento odkaz:

    { $link }

    Pokud jste o to nežádali, můžete tuto zprávu ignorovat.
mail-feedback-subject = Názor na kalkulačku
mail-new-password-subject = Nové heslo k Lumaru
mail-new-password =
    Chcete-li pro účet Lumaro zvolit nové heslo, otevřete do dvou hodin tento odkaz:

    { $link }

    Pokud jste o to nežádali, můžete tuto zprávu ignorovat.
