// The sentence that names the terms, with a link to each.
import { H5_PRIVACY, H5_USER_AGREEMENT } from '#core/settings.ts';
import type { RootRoutes } from '#shell/services/RootRoutes.ts';
import css from './AgreementText.module.css';

const SERVICE = { title: '服务协议', url: H5_USER_AGREEMENT };
const PRIVACY = { title: '隐私声明', url: H5_PRIVACY };

interface AgreementTextProps {
  /**
   * Gets the title and address of the chosen document; opening the page is left to the parent.
   */
  onOpen: (page: RootRoutes['CommonWebPage']) => void;
}

/**
 * Both buttons have the type button, since within a form the default type would submit it.
 */
export const AgreementText = ({ onOpen }: AgreementTextProps) => (
  <p className={css.text}>
    查看并同意Kestova的
    <button type="button" className="small" onClick={() => onOpen(SERVICE)}>
      《服务协议》
    </button>
    与
    <button type="button" className="small" onClick={() => onOpen(PRIVACY)}>
      《隐私政策》
    </button>
  </p>
);
