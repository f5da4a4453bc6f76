// What the two password dialogs look like: a shield, a title, and a mark that closes them.
import type { ReactNode } from 'react';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { ShieldIcon } from '#ui/icons/outlineIcons.ts';
import css from './PasswordCard.module.css';

interface PasswordCardProps {
  title: string;
  detail?: string;
  onClose: () => void;
  children: ReactNode;
}

export const PasswordCard = ({ title, detail, onClose, children }: PasswordCardProps) => (
  <div className={css.card}>
    <ShieldIcon size={32} color="var(--main)" />
    <h2>{title}</h2>
    {detail && <p className={css.detail}>{detail}</p>}
    {children}
    <button type="button" className={`icon-button ${css.close}`} aria-label="关闭" onClick={onClose}>
      <IconFont name="icon_error" size={16} color="var(--gray)" />
    </button>
  </div>
);

/** Said at once to whoever doesn't see it. */
export const PasswordError = ({ text }: { text: string }) => (
  <p className={css.error} role="alert">
    {text}
  </p>
);

const WIDE = { width: '100%', height: 48, margin: 0, borderRadius: 'var(--r-12)' };

export const ConfirmButton = ({ onPress }: { onPress: () => void }) => (
  <ZButton title="确认" style={WIDE} onPress={onPress} />
);
