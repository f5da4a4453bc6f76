// The terms that signing in needs: the sentence that names them, and the sheet that asks for consent when the user has not
// given it on the page.
import { useEffect, useRef } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { H5_PRIVACY, H5_USER_AGREEMENT } from '#core/settings.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import css from './PrivacyPolicyModal.module.css';

const SERVICE = { title: '服务协议', url: H5_USER_AGREEMENT };
const PRIVACY = { title: '隐私声明', url: H5_PRIVACY };

interface AgreementTextProps {
  onOpen: (page: RootRoutes['CommonWebPage']) => void;
}

/** With a link to each of the terms. */
export const AgreementText = ({ onOpen }: AgreementTextProps) => (
  <p className={css.terms}>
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

interface PrivacyPolicyModalProps {
  isShown: boolean;
  onOpen: (page: RootRoutes['CommonWebPage']) => void;
  /** The user closed it, by whatever means. */
  onDismiss: () => void;
  onConfirm: () => void;
}

/** Asks for the consent. */
export function PrivacyPolicyModal({ isShown, onOpen, onDismiss, onConfirm }: PrivacyPolicyModalProps) {
  const sheet = useRef<SheetHandle>(null);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  /** The page closes it. By the end of that, it may have been asked for again. */
  const isBeingClosed = useRef(false);
  useEffect(() => {
    if (isShown) {
      void sheet.current!.present();
      return;
    }
    isBeingClosed.current = true;
    void sheet.current!.dismiss().then(() => {
      isBeingClosed.current = false;
    });
  }, [isShown]);
  return (
    <CommonTrueSheet
      ref={sheet}
      label="服务协议与隐私政策等指引"
      detents={['auto']}
      grabber={false}
      onDismiss={() => {
        if (!isBeingClosed.current) onDismiss();
      }}
    >
      <HeaderModal title="服务协议与隐私政策等指引" />
      <div className={css.text}>
        <AgreementText onOpen={onOpen} />
      </div>
      <div className={css.choice} style={{ marginBottom: insetBottom }}>
        <button type="button" onClick={onDismiss}>
          取消
        </button>
        <button type="button" className={css.agree} onClick={onConfirm}>
          同意
        </button>
      </div>
    </CommonTrueSheet>
  );
}
