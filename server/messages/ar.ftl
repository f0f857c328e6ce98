### What the server says, besides the texts of the page.

## Refusals

email-invalid = يرجى إدخال عنوان بريد إلكتروني صالح.
email-taken = يوجد حساب بهذا البريد الإلكتروني. يرجى تسجيل الدخول.
foreign-origin = جاء هذا الطلب من موقع آخر.
graph-missing = لا يوجد رسم في هذا العنوان.
graph-not-in-list = هذا الرسم ليس في قائمتك.
hash-taken = تعذر حفظ الرسم. يرجى المحاولة مرة أخرى.
link-ended = انتهت صلاحية هذا الرابط أو استُخدم من قبل. يرجى طلب رابط جديد.
login-wrong = عنوان البريد الإلكتروني أو كلمة المرور غير صحيحة.
name-invalid = يرجى إدخال اسم لا يزيد على 100 حرف.
no-room = المساحة على الخادم قليلة، ولا تُحفظ إلا رسوم من سجلوا الدخول.
no-room-unconfirmed = المساحة على الخادم قليلة، ولا تُحفظ إلا رسوم من لديهم عنوان بريد إلكتروني مؤكد.
not-signed-in = يرجى تسجيل الدخول أولًا.
nothing-here = لا يوجد شيء في هذا العنوان.
other-user = سجّل شخص آخر الدخول الآن. لم يُحفظ شيء.
password-short = يرجى اختيار كلمة مرور من 8 رموز على الأقل.
request-incomplete = تعذرت قراءة هذا الطلب. يرجى المحاولة مرة أخرى.
request-too-big = هذا الرسم أكبر من أن يُرسل. جرّب صورًا أصغر.
server-error = حدث خطأ في الخادم. يرجى المحاولة لاحقًا.
title-too-long = يرجى اختيار عنوان لا يزيد على 140 حرفًا.
too-many-attempts = محاولات كثيرة جدًا. دقائق الانتظار: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = تعذر تحميل الحاسبة. تحقق من الاتصال بالإنترنت.

## Windows for signing in through another site

sign-in-done = تم تسجيل الدخول.
sign-in-failed = تعذر الدخول باستخدام { $provider }. يرجى المحاولة مرة أخرى.
sign-in-missing = الدخول باستخدام { $provider } غير متاح هنا.
sign-in-no-email = ليس لحسابك عنوان بريد إلكتروني مؤكد.
window-closes = ستُغلق هذه النافذة تلقائيًا.

## Pages behind mailed links

confirm-email-button = هذا عنواني
confirm-email-done = شكرًا! تم تأكيد عنوان بريدك الإلكتروني.
confirm-email-title = تأكيد عنوان البريد الإلكتروني
delete-button = حذف حسابي
delete-done = سيُحذف حسابك.
delete-text = نحتفظ ببياناتك لمدة 30 يومًا. إذا سجلت الدخول خلال هذه المدة فسيبقى حسابك.
delete-title = هل تريد حذف حسابك في Lumaro؟
earlier-graphs-drop = لا، إزالتها من قائمتي
earlier-graphs-keep = نعم، الاحتفاظ بها
earlier-graphs-text = حُفظت في حساب بعنوانك { $email } قبل أن يؤكد أحد هذا العنوان.
earlier-graphs-title = هل هذه الرسوم لك؟
new-link-done = إذا كان هناك حساب بهذا البريد الإلكتروني، فالرابط في طريقه إليك.
new-link-label = البريد الإلكتروني للحساب
new-link-title = إرسال رابط جديد
new-password-button = حفظ وتسجيل الدخول
new-password-label = كلمة المرور الجديدة (8 رموز على الأقل)
new-password-title = اختيار كلمة مرور جديدة
open-calculator = فتح الحاسبة

## Mails

mail-change-email-subject = تغيير عنوان البريد الإلكتروني في Lumaro
mail-change-email =
    لتغيير عنوان البريد الإلكتروني وكلمة المرور لحسابك في Lumaro، افتح هذا الرابط خلال ساعتين:

    { $link }

    إذا لم تطلب ذلك فتجاهل هذه الرسالة.
mail-confirm-email-subject = تأكيد عنوان البريد الإلكتروني
mail-confirm-email =
    أُدخل هذا العنوان لحساب في Lumaro. إذا كان الحساب لك فيرجى تأكيد العنوان:

    { $link }
mail-delete-account-subject = حذف حسابك في Lumaro
mail-delete-account =
    لحذف حسابك في Lumaro، افتح هذا الرابط خلال يوم واحد:

    { $link }

    إذا لم تطلب ذلك فتجاهل هذه الرسالة.
mail-feedback-subject = ملاحظات حول الحاسبة
mail-new-password-subject = اختيار كلمة مرور جديدة في Lumaro
mail-new-password =
    لاختيار كلمة مرور جديدة لحسابك في Lumaro، افتح هذا الرابط خلال ساعتين:

    { $link }

    إذا لم تطلب ذلك فتجاهل هذه الرسالة.
