### What the server says, besides the texts of the page.

## Refusals

email-invalid = Sláðu inn gilt netfang.
email-taken = Þegar er til reikningur með þessu netfangi. Skráðu þig inn.
foreign-origin = Þessi beiðni kom frá öðru vefsvæði.
graph-missing = Ekkert línurit er á þessari slóð.
graph-not-in-list = Þetta línurit er ekki á listanum þínum.
hash-taken = Ekki tókst að vista línuritið. Reyndu aftur.
link-ended = Tengillinn er útrunninn eða hefur þegar verið notaður. Biddu um nýjan.
login-wrong = Netfangið eða lykilorðið er rangt.
name-invalid = Sláðu inn nafn sem er mest 100 stafir.
no-room = Lítið pláss er á þjóninum og hann vistar aðeins línurit þeirra sem hafa skráð sig inn.
no-room-unconfirmed = Lítið pláss er á þjóninum og hann vistar aðeins línurit þeirra sem hafa staðfest netfang.
not-signed-in = Skráðu þig fyrst inn.
nothing-here = Ekkert er á þessari slóð.
other-user = Nú hefur einhver annar skráð sig inn. Ekkert var vistað.
password-short = Veldu lykilorð sem er að minnsta kosti 8 stafir.
request-incomplete = Þjónninn gat ekki lesið beiðnina. Reyndu aftur.
request-too-big = Línuritið er of stórt til að senda það. Minni myndir gætu hjálpað.
server-error = Eitthvað fór úrskeiðis á þjóninum. Reyndu aftur síðar.
title-too-long = Veldu titil sem er mest 140 stafir.
too-many-attempts =
    { $minutes ->
        [one] Of margar tilraunir. Bíddu í { $minutes } mínútu.
       *[other] Of margar tilraunir. Bíddu í { $minutes } mínútur.
    }

## Where the script of the page is missing

calculator-not-loaded = Ekki tókst að sækja reiknivélina. Athugaðu nettenginguna.

## Windows for signing in through another site

sign-in-done = Innskráning tókst.
sign-in-failed = Innskráning með { $provider } tókst ekki. Reyndu aftur.
sign-in-missing = Innskráning með { $provider } er ekki í boði hér.
sign-in-no-email = Reikningurinn þinn hefur ekkert staðfest netfang.
window-closes = Þessi gluggi lokast sjálfkrafa.

## Pages behind mailed links

confirm-email-button = Þetta er netfangið mitt
confirm-email-done = Takk! Netfangið þitt er staðfest.
confirm-email-title = Staðfestu netfangið þitt
delete-button = Eyða reikningnum mínum
delete-done = Reikningnum þínum verður eytt.
delete-text = Við geymum gögnin þín í 30 daga. Ef þú skráir þig inn á þeim tíma verður reikningnum ekki eytt.
delete-title = Eyða Lumaro-reikningnum þínum?
earlier-graphs-drop = Nei, taka þau af listanum mínum
earlier-graphs-keep = Já, halda þeim
earlier-graphs-text = Þau voru vistuð í reikningi með netfanginu þínu, { $email }, áður en nokkur hafði staðfest það.
earlier-graphs-title = Átt þú þessi línurit?
new-link-done = Ef til er reikningur með þessu netfangi er tengillinn á leiðinni.
new-link-label = Netfang reikningsins
new-link-title = Senda nýjan tengil
new-password-button = Vista og skrá inn
new-password-label = Nýtt lykilorð (að minnsta kosti 8 stafir)
new-password-title = Veldu nýtt lykilorð
open-calculator = Opna reiknivélina

## Mails

mail-change-email-subject = Breyttu netfangi Lumaro-reikningsins þíns
mail-change-email =
    Opnaðu þennan tengil innan tveggja klukkustunda til að gefa Lumaro-reikningnum þínum nýtt netfang og lykilorð:

    { $link }

    Ef þú baðst ekki um þetta þarftu ekkert að gera.
mail-confirm-email-subject = Staðfestu netfangið þitt
mail-confirm-email =
    Þetta netfang var gefið upp fyrir Lumaro-reikning. Ef þú átt reikninginn skaltu staðfesta netfangið:

    { $link }
mail-delete-account-subject = Eyddu Lumaro-reikningnum þínum
mail-delete-account =
    Opnaðu þennan tengil innan sólarhrings til að eyða Lumaro-reikningnum þínum:

    { $link }

    Ef þú baðst ekki um þetta þarftu ekkert að gera.
mail-feedback-subject = Ábending um reiknivélina
mail-new-password-subject = Veldu nýtt lykilorð fyrir Lumaro
mail-new-password =
    Opnaðu þennan tengil innan tveggja klukkustunda til að velja nýtt lykilorð fyrir Lumaro-reikninginn þinn:

    { $link }

    Ef þú baðst ekki um þetta þarftu ekkert að gera.
