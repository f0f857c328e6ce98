### What the server says, besides the texts of the page.

## Refusals

email-invalid = 올바른 이메일 주소를 입력해 주세요.
email-taken = 이 이메일 주소로 만든 계정이 이미 있습니다. 로그인해 주세요.
foreign-origin = 다른 사이트에서 온 요청입니다.
graph-missing = 이 주소에 그래프가 없습니다.
graph-not-in-list = 이 그래프는 내 목록에 없습니다.
hash-taken = 그래프를 저장하지 못했습니다. 다시 시도해 주세요.
link-ended = 이 링크는 만료되었거나 이미 사용되었습니다. 새 링크를 신청해 주세요.
login-wrong = 이메일 주소나 비밀번호가 틀렸습니다.
name-invalid = 이름은 100자 이하로 입력해 주세요.
no-room = 서버에 공간이 부족하여 로그인한 사용자의 그래프만 저장합니다.
no-room-unconfirmed = 서버에 공간이 부족하여 이메일 주소를 확인한 사용자의 그래프만 저장합니다.
not-signed-in = 먼저 로그인해 주세요.
nothing-here = 이 주소에는 아무것도 없습니다.
other-user = 지금은 다른 사람이 로그인해 있습니다. 아무것도 저장되지 않았습니다.
password-short = 비밀번호는 8자 이상으로 정해 주세요.
request-incomplete = 서버가 이 요청을 읽지 못했습니다. 다시 시도해 주세요.
request-too-big = 그래프가 너무 커서 보낼 수 없습니다. 이미지를 줄여 보세요.
server-error = 서버에 문제가 생겼습니다. 나중에 다시 시도해 주세요.
title-too-long = 제목은 140자 이하로 정해 주세요.
too-many-attempts = 시도가 너무 많습니다. { $minutes }분 기다려 주세요.

## Where the script of the page is missing

calculator-not-loaded = 계산기를 불러오지 못했습니다. 인터넷 연결을 확인해 주세요.

## Windows for signing in through another site

sign-in-done = 로그인했습니다.
sign-in-failed = { $provider } 로그인에 실패했습니다. 다시 시도해 주세요.
sign-in-missing = 여기에서는 { $provider } 로그인을 쓸 수 없습니다.
sign-in-no-email = 계정에 확인된 이메일 주소가 없습니다.
window-closes = 이 창은 저절로 닫힙니다.

## Pages behind mailed links

confirm-email-button = 내 주소가 맞습니다
confirm-email-done = 고맙습니다! 이메일 주소를 확인했습니다.
confirm-email-title = 이메일 주소 확인
delete-button = 내 계정 삭제
delete-done = 계정이 삭제됩니다.
delete-text = 데이터를 30일 동안 보관합니다. 그동안 로그인하면 계정이 유지됩니다.
delete-title = Lumaro 계정을 삭제할까요?
earlier-graphs-drop = 아니요, 내 목록에서 빼기
earlier-graphs-keep = 예, 남겨 두기
earlier-graphs-text = 이메일 주소 { $email }: 이 주소를 아무도 확인하기 전에 이 주소의 계정에 저장된 그래프입니다.
earlier-graphs-title = 직접 만든 그래프인가요?
new-link-done = 이 주소로 만든 계정이 있으면 곧 링크가 도착합니다.
new-link-label = 계정의 이메일 주소
new-link-title = 새 링크 보내기
new-password-button = 저장하고 로그인
new-password-label = 새 비밀번호 (8자 이상)
new-password-title = 새 비밀번호 정하기
open-calculator = 계산기 열기

## Mails

mail-change-email-subject = Lumaro 이메일 주소 변경
mail-change-email =
    Lumaro 계정의 이메일 주소와 비밀번호를 새로 정하려면 두 시간 안에 이 링크를 여세요:

    { $link }

    직접 신청하지 않았다면 이 메시지를 무시해도 됩니다.
mail-confirm-email-subject = 이메일 주소 확인
mail-confirm-email =
    이 주소로 Lumaro 계정이 등록되었습니다. 본인의 계정이라면 주소를 확인해 주세요:

    { $link }
mail-delete-account-subject = Lumaro 계정 삭제
mail-delete-account =
    Lumaro 계정을 삭제하려면 하루 안에 이 링크를 여세요:

    { $link }

    직접 신청하지 않았다면 이 메시지를 무시해도 됩니다.
mail-feedback-subject = 계산기에 대한 의견
mail-new-password-subject = 새 Lumaro 비밀번호 정하기
mail-new-password =
    Lumaro 계정의 새 비밀번호를 정하려면 두 시간 안에 이 링크를 여세요:

    { $link }

    직접 신청하지 않았다면 이 메시지를 무시해도 됩니다.
