// What an installation may want the developers' pages to be different about.

/** The server gives its test accounts an address there. */
export const TEST_ACCOUNT_EMAIL_DOMAIN = 'test.kestova.invalid';
