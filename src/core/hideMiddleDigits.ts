// A phone number as others may see it over the user's shoulder: "138****5678". Developer mode shows it whole.
import { GlobalConst } from './shared/GlobalConst.ts';

export const hideMiddleDigits = (text: string): string =>
  GlobalConst.showTestModal ? text : `${text.slice(0, 3)}****${text.slice(-4)}`;
