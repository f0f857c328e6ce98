### What the server says, besides the texts of the page.

## Refusals

email-invalid = Please enter a valid email address.
email-taken = There is an account with this email address already. Please log in.
foreign-origin = This request came from another site.
graph-missing = There is no graph at this address.
graph-not-in-list = This graph is not in your list.
hash-taken = The graph could not be saved. Please try again.
link-ended = This link has expired or was used already. Please ask for a new one.
login-wrong = The email address or the password is wrong.
name-invalid = Please enter a name of at most 100 characters.
no-room = The server is short of room and only saves graphs of users who are logged in.
no-room-unconfirmed = The server is short of room and only saves graphs of users with a confirmed email address.
not-signed-in = Please log in first.
nothing-here = There is nothing at this address.
other-user = Somebody else is logged in now. Nothing was saved.
password-short = Please choose a password of at least 8 characters.
request-incomplete = The server could not read this request. Please try again.
request-too-big = This graph is too big to be sent. Smaller images may help.
server-error = Something went wrong on the server. Please try again later.
title-too-long = Please choose a title of at most 140 characters.
too-many-attempts =
    { $minutes ->
        [one] Too many attempts. Please wait a minute.
       *[other] Too many attempts. Please wait { $minutes } minutes.
    }

## Where the script of the page is missing

calculator-not-loaded = The calculator could not be loaded. Check your internet connection.

## Windows for signing in through another site

sign-in-done = You are logged in.
sign-in-failed = Logging in with { $provider } did not work. Please try again.
sign-in-missing = Logging in with { $provider } is not available here.
sign-in-no-email = Your account has no confirmed email address.
window-closes = This window closes by itself.

## Pages behind mailed links

confirm-email-button = This is my address
confirm-email-done = Thank you! Your email address is confirmed.
confirm-email-title = Confirm your email address
delete-button = Delete my account
delete-done = Your account will be deleted.
delete-text = We keep your data for 30 days. If you log in during this time, your account stays.
delete-title = Delete your Lumaro account?
earlier-graphs-drop = No, take them off my list
earlier-graphs-keep = Yes, keep them
earlier-graphs-text = They were saved in an account with your address, { $email }, before anybody had confirmed that address.
earlier-graphs-title = Are these graphs yours?
new-link-done = If there is an account with this address, the link is on its way.
new-link-label = Email address of the account
new-link-title = Send a new link
new-password-button = Save and log in
new-password-label = New password (at least 8 characters)
new-password-title = Choose a new password
open-calculator = Open the calculator

## Mails

mail-change-email-subject = Change your Lumaro email address
mail-change-email =
    To give your Lumaro account a new email address and password, open this link within two hours:

    { $link }

    If you did not ask for this, you can ignore this message.
mail-confirm-email-subject = Confirm your email address
mail-confirm-email =
    This address was given for a Lumaro account. If the account is yours, please confirm the address:

    { $link }
mail-delete-account-subject = Delete your Lumaro account
mail-delete-account =
    To delete your Lumaro account, open this link within a day:

    { $link }

    If you did not ask for this, you can ignore this message.
mail-feedback-subject = Feedback about the calculator
mail-new-password-subject = Choose a new Lumaro password
mail-new-password =
    To choose a new password for your Lumaro account, open this link within two hours:

    { $link }

    If you did not ask for this, you can ignore this message.
