// What the editor's question marks open: dialogs that say what a setting does, or what each colour is for.
import type { ReactNode } from 'react';
import { useStores } from '#services/useStores.ts';
import { type ColorRole, type EditedTheme } from '#themes/edited/EditedTheme.ts';
import { WithTheme } from '#themes/edited/WithTheme.tsx';
import css from './ThemeTipsDialog.module.css';

interface TipsProps {
  title: string;
  /** In small letters below. A line break in it begins a new line. */
  detail?: string;
  submitTheme: EditedTheme;
}

export const ThemeTipsContentDialog = ({ content, ...tips }: TipsProps & { content: string }) => (
  <Tips {...tips}>
    <p className={css.content}>{content}</p>
  </Tips>
);

/** A colour and what it is for. */
export interface RoleEntry {
  title: string;
  colorKey: ColorRole;
  tips: string;
}

export const ThemeTipsDialog = ({ datas, ...tips }: TipsProps & { datas: readonly RoleEntry[] }) => (
  <Tips {...tips}>
    <dl className={css.entries}>
      {datas.map((entry) => (
        <div key={entry.colorKey}>
          <dt>{entry.title}</dt>
          <dd>{entry.tips}</dd>
        </div>
      ))}
    </dl>
  </Tips>
);

function Tips({ title, detail, submitTheme, children }: TipsProps & { children: ReactNode }) {
  const { customDialogStore } = useStores();
  return (
    <WithTheme theme={submitTheme}>
      <div className={css.tips}>
        <h2>{title}</h2>
        {children}
        {detail && <p className={css.detail}>{detail}</p>}
        <button type="button" className="flush" onClick={() => customDialogStore.hide()}>
          我知道了
        </button>
      </div>
    </WithTheme>
  );
}
