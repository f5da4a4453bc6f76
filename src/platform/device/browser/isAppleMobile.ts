/** An iPhone or iPad: every browser there is Safari inside. Nothing else knows the menu that a long press opens there. */
export const isAppleMobile = (): boolean =>
  'CSS' in globalThis && CSS.supports('-webkit-touch-callout', 'none');
