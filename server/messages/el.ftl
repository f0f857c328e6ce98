### What the server says, besides the texts of the page.

## Refusals

email-invalid = Δώστε μια έγκυρη διεύθυνση email.
email-taken = Υπάρχει ήδη λογαριασμός με αυτή τη διεύθυνση email. Συνδεθείτε.
foreign-origin = Αυτό το αίτημα ήρθε από άλλον ιστότοπο.
graph-missing = Δεν υπάρχει γράφημα σε αυτή τη διεύθυνση.
graph-not-in-list = Αυτό το γράφημα δεν είναι στη λίστα σας.
hash-taken = Το γράφημα δεν αποθηκεύτηκε. Δοκιμάστε ξανά.
link-ended = Αυτός ο σύνδεσμος έληξε ή χρησιμοποιήθηκε ήδη. Ζητήστε έναν νέο.
login-wrong = Η διεύθυνση email ή ο κωδικός είναι λάθος.
name-invalid = Δώστε ένα όνομα έως 100 χαρακτήρες.
no-room = Ο διακομιστής έχει λίγο χώρο και αποθηκεύει μόνο γραφήματα συνδεδεμένων χρηστών.
no-room-unconfirmed = Ο διακομιστής έχει λίγο χώρο και αποθηκεύει μόνο γραφήματα χρηστών με επιβεβαιωμένη διεύθυνση email.
not-signed-in = Συνδεθείτε πρώτα.
nothing-here = Δεν υπάρχει τίποτα σε αυτή τη διεύθυνση.
other-user = Τώρα έχει συνδεθεί κάποιος άλλος. Δεν αποθηκεύτηκε τίποτα.
password-short = Διαλέξτε κωδικό με τουλάχιστον 8 χαρακτήρες.
request-incomplete = Ο διακομιστής δεν μπόρεσε να διαβάσει αυτό το αίτημα. Δοκιμάστε ξανά.
request-too-big = Αυτό το γράφημα είναι πολύ μεγάλο για αποστολή. Δοκιμάστε μικρότερες εικόνες.
server-error = Κάτι πήγε στραβά στον διακομιστή. Δοκιμάστε ξανά αργότερα.
title-too-long = Διαλέξτε τίτλο έως 140 χαρακτήρες.
too-many-attempts = Πάρα πολλές προσπάθειες. Λεπτά αναμονής: { $minutes }.

## Where the script of the page is missing

calculator-not-loaded = Η αριθμομηχανή δεν φορτώθηκε. Ελέγξτε τη σύνδεσή σας στο διαδίκτυο.

## Windows for signing in through another site

sign-in-done = Συνδεθήκατε.
sign-in-failed = Η σύνδεση με { $provider } απέτυχε. Δοκιμάστε ξανά.
sign-in-missing = Η σύνδεση με { $provider } δεν υπάρχει εδώ.
sign-in-no-email = Ο λογαριασμός σας δεν έχει επιβεβαιωμένη διεύθυνση email.
window-closes = Αυτό το παράθυρο κλείνει μόνο του.

## Pages behind mailed links

confirm-email-button = Αυτή είναι η διεύθυνσή μου
confirm-email-done = Ευχαριστούμε! Η διεύθυνση email σας επιβεβαιώθηκε.
confirm-email-title = Επιβεβαιώστε τη διεύθυνση email σας
delete-button = Διαγραφή του λογαριασμού μου
delete-done = Ο λογαριασμός σας θα διαγραφεί.
delete-text = Κρατάμε τα δεδομένα σας για 30 ημέρες. Αν συνδεθείτε μέσα σε αυτές, ο λογαριασμός σας μένει.
delete-title = Διαγραφή του λογαριασμού Lumaro;
earlier-graphs-drop = Όχι, αφαίρεση από τη λίστα μου
earlier-graphs-keep = Ναι, διατήρηση
earlier-graphs-text = Αποθηκεύτηκαν σε λογαριασμό με τη διεύθυνσή σας, { $email }, πριν την επιβεβαιώσει κάποιος.
earlier-graphs-title = Είναι δικά σας αυτά τα γραφήματα;
new-link-done = Αν υπάρχει λογαριασμός με αυτή τη διεύθυνση, ο σύνδεσμος είναι καθ’ οδόν.
new-link-label = Διεύθυνση email του λογαριασμού
new-link-title = Αποστολή νέου συνδέσμου
new-password-button = Αποθήκευση και σύνδεση
new-password-label = Νέος κωδικός (τουλάχιστον 8 χαρακτήρες)
new-password-title = Διαλέξτε νέο κωδικό
open-calculator = Άνοιγμα της αριθμομηχανής

## Mails

mail-change-email-subject = Αλλαγή της διεύθυνσης email στο Lumaro
mail-change-email =
    Για να δώσετε στον λογαριασμό σας Lumaro νέα διεύθυνση email και νέο κωδικό, ανοίξτε αυτόν τον σύνδεσμο μέσα σε δύο ώρες:

    { $link }

    Αν δεν το ζητήσατε εσείς, αγνοήστε αυτό το μήνυμα.
mail-confirm-email-subject = Επιβεβαιώστε τη διεύθυνση email σας
mail-confirm-email =
    Αυτή η διεύθυνση δηλώθηκε για έναν λογαριασμό Lumaro. Αν ο λογαριασμός είναι δικός σας, επιβεβαιώστε τη διεύθυνση:

    { $link }
mail-delete-account-subject = Διαγραφή του λογαριασμού Lumaro
mail-delete-account =
    Για να διαγράψετε τον λογαριασμό σας Lumaro, ανοίξτε αυτόν τον σύνδεσμο μέσα σε μία ημέρα:

    { $link }

    Αν δεν το ζητήσατε εσείς, αγνοήστε αυτό το μήνυμα.
mail-feedback-subject = Σχόλια για την αριθμομηχανή
mail-new-password-subject = Διαλέξτε νέο κωδικό για το Lumaro
mail-new-password =
    Για να διαλέξετε νέο κωδικό για τον λογαριασμό σας Lumaro, ανοίξτε αυτόν τον σύνδεσμο μέσα σε δύο ώρες:

    { $link }

    Αν δεν το ζητήσατε εσείς, αγνοήστε αυτό το μήνυμα.
