### What the server says, besides the texts of the page.

## Refusals

email-invalid = მიუთითეთ ელფოსტის სწორი მისამართი.
email-taken = ელფოსტის ამ მისამართით ანგარიში უკვე არსებობს. შედით ანგარიშზე.
foreign-origin = ეს მოთხოვნა სხვა საიტიდან მოვიდა.
graph-missing = ამ მისამართზე გრაფიკი არ არის.
graph-not-in-list = ეს გრაფიკი თქვენს სიაში არ არის.
hash-taken = გრაფიკი ვერ შეინახა. სცადეთ ხელახლა.
link-ended = ამ ბმულს ვადა გაუვიდა ან უკვე გამოყენებულია. მოითხოვეთ ახალი.
login-wrong = ელფოსტის მისამართი ან პაროლი არასწორია.
name-invalid = მიუთითეთ სახელი, რომელიც 100 სიმბოლოზე გრძელი არ არის.
no-room = სერვერზე ცოტა ადგილია, ამიტომ ინახება მხოლოდ შესული მომხმარებლების გრაფიკები.
no-room-unconfirmed = სერვერზე ცოტა ადგილია, ამიტომ ინახება მხოლოდ იმ მომხმარებლების გრაფიკები, ვისაც დადასტურებული ელფოსტა აქვს.
not-signed-in = ჯერ შედით ანგარიშზე.
nothing-here = ამ მისამართზე არაფერია.
other-user = ახლა ანგარიშზე სხვა არის შესული. არაფერი შენახულა.
password-short = აირჩიეთ პაროლი, სულ მცირე 8 სიმბოლო.
request-incomplete = სერვერმა ეს მოთხოვნა ვერ წაიკითხა. სცადეთ ხელახლა.
request-too-big = ეს გრაფიკი გასაგზავნად ძალიან დიდია. სცადეთ უფრო პატარა სურათები.
server-error = სერვერზე მოხდა შეცდომა. სცადეთ მოგვიანებით.
title-too-long = აირჩიეთ სათაური, რომელიც 140 სიმბოლოზე გრძელი არ არის.
too-many-attempts = ძალიან ბევრი მცდელობა იყო. დაიცადეთ { $minutes } წუთი.

## Where the script of the page is missing

calculator-not-loaded = კალკულატორი ვერ ჩაიტვირთა. შეამოწმეთ ინტერნეტი.

## Windows for signing in through another site

sign-in-done = თქვენ შეხვედით.
sign-in-failed = { $provider }-ით შესვლა ვერ მოხერხდა. სცადეთ ხელახლა.
sign-in-missing = აქ { $provider }-ით შესვლა შეუძლებელია.
sign-in-no-email = თქვენს ანგარიშს დადასტურებული ელფოსტა არ აქვს.
window-closes = ეს ფანჯარა თავისით დაიხურება.

## Pages behind mailed links

confirm-email-button = ეს ჩემი მისამართია
confirm-email-done = გმადლობთ! თქვენი ელფოსტა დადასტურდა.
confirm-email-title = დაადასტურეთ თქვენი ელფოსტა
delete-button = ჩემი ანგარიშის წაშლა
delete-done = თქვენი ანგარიში წაიშლება.
delete-text = თქვენს მონაცემებს 30 დღე ვინახავთ. თუ ამ დროში შეხვალთ, ანგარიში დარჩება.
delete-title = წავშალოთ თქვენი Lumaro-ს ანგარიში?
earlier-graphs-drop = არა, წაიშალოს ჩემი სიიდან
earlier-graphs-keep = დიახ, დარჩეს
earlier-graphs-text = ისინი შეინახა ანგარიშში თქვენი მისამართით, { $email }, სანამ ამ მისამართს ვინმე დაადასტურებდა.
earlier-graphs-title = ეს გრაფიკები თქვენია?
new-link-done = თუ ამ მისამართით ანგარიში არსებობს, ბმული უკვე გზაშია.
new-link-label = ანგარიშის ელფოსტა
new-link-title = ახალი ბმულის გაგზავნა
new-password-button = შენახვა და შესვლა
new-password-label = ახალი პაროლი (სულ მცირე 8 სიმბოლო)
new-password-title = აირჩიეთ ახალი პაროლი
open-calculator = კალკულატორის გახსნა

## Mails

mail-change-email-subject = Lumaro-ს ელფოსტის მისამართის შეცვლა
mail-change-email =
    Lumaro-ს ანგარიშისთვის ელფოსტის ახალი მისამართი და ახალი პაროლი რომ მიუთითოთ, ორი საათის განმავლობაში გახსენით ეს ბმული:

    { $link }

    თუ ეს თქვენ არ მოგითხოვიათ, ამ წერილს ყურადღება ნუ მიაქცევთ.
mail-confirm-email-subject = დაადასტურეთ თქვენი ელფოსტა
mail-confirm-email =
    ეს მისამართი Lumaro-ს ანგარიშისთვის მიუთითეს. თუ ანგარიში თქვენია, დაადასტურეთ მისამართი:

    { $link }
mail-delete-account-subject = Lumaro-ს ანგარიშის წაშლა
mail-delete-account =
    Lumaro-ს ანგარიში რომ წაშალოთ, ერთი დღის განმავლობაში გახსენით ეს ბმული:

    { $link }

    თუ ეს თქვენ არ მოგითხოვიათ, ამ წერილს ყურადღება ნუ მიაქცევთ.
mail-feedback-subject = გამოხმაურება კალკულატორის შესახებ
mail-new-password-subject = აირჩიეთ Lumaro-ს ახალი პაროლი
mail-new-password =
    Lumaro-ს ანგარიშისთვის ახალი პაროლი რომ აირჩიოთ, ორი საათის განმავლობაში გახსენით ეს ბმული:

    { $link }

    თუ ეს თქვენ არ მოგითხოვიათ, ამ წერილს ყურადღება ნუ მიაქცევთ.
