/** What is typed into a box: it chooses the phone's keyboard. Only `ANY` has several lines. */
export const EDITBOX_INPUT_MODE_ANY = 0;
export const EDITBOX_INPUT_MODE_EMAILADDR = 1;
export const EDITBOX_INPUT_MODE_NUMERIC = 2;
export const EDITBOX_INPUT_MODE_PHONENUMBER = 3;
export const EDITBOX_INPUT_MODE_URL = 4;
export const EDITBOX_INPUT_MODE_DECIMAL = 5;
export const EDITBOX_INPUT_MODE_SINGLELINE = 6;

/** What a box makes of the letters. `SENSITIVE` leaves them as they are. */
export const EDITBOX_INPUT_FLAG_PASSWORD = 0;
export const EDITBOX_INPUT_FLAG_SENSITIVE = 1;
export const EDITBOX_INPUT_FLAG_INITIAL_CAPS_WORD = 2;
export const EDITBOX_INPUT_FLAG_INITIAL_CAPS_SENTENCE = 3;
export const EDITBOX_INPUT_FLAG_INITIAL_CAPS_ALL_CHARACTERS = 4;
