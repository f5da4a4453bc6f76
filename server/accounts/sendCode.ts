// The way of a verification code to its person. A gateway for SMS or mail would be another `SendCode`.

interface CodeMessage {
  /** A phone number or an e-mail address. */
  to: string;
  code: string;
}
/** Rejects when the code did not go out. */
export type SendCode = (message: CodeMessage) => Promise<void>;

/** No SMS and no mail leave this machine: whoever runs the server reads the code there and passes it on. */
export const showCodeOnConsole: SendCode = async ({ to, code }) => {
  console.log(`Code for ${to}: ${code} (valid for 10 minutes)`);
};
