// Opens another user's account for a while, with a code from the person who runs the server.
import { useState } from 'react';
import { HttpUtils, readAccount, showFailure } from '#account/accountCalls.ts';
import { viewAsUser } from '#account/impersonationStore.ts';
import { confirmLeavingVisitor } from '#account/signIn/loginInSuccess.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { TestField } from '#devtools/page/TestField.tsx';
import css from '#devtools/page/TestPanel.module.css';

const SHORTEST_CODE = 20;

export function ImpersonateTestPanel({ onInputFocus }: { onInputFocus: () => void }) {
  const [code, setCode] = useState('');
  const [isBusy, setIsBusy] = useState(false);

  const redeem = async () => {
    const typed = code.trim();
    if (typed.length < SHORTEST_CODE) {
      showToastError({ text1: '先粘贴管理后台给出的口令' });
      return;
    }
    if (isBusy) return;
    setIsBusy(true);
    const result = await HttpUtils.postImpersonate(typed);
    setIsBusy(false);
    if (!readAccount(result)) showFailure(result, '口令无效、已使用或已过期');
    else confirmLeavingVisitor(result, () => void enter(result));
  };

  const enter = async (result: ApiResult) => {
    setIsBusy(true);
    try {
      const name = await viewAsUser(result);
      setCode('');
      showToastSuccess({ text1: `正在以 ${name} 身份查看` });
    } catch (error) {
      AppLogger.error('无法以该账号查看', error);
      showToastError({ text1: '查看失败，请查看日志' });
    }
    setIsBusy(false);
  };

  return (
    <div className={css.panel}>
      <p>把管理后台「以该用户查看」给出的口令粘贴到这里。口令 10 分钟内有效，只能用一次。查看持续 2 小时。</p>
      <TestField placeholder="粘贴口令" value={code} onChangeText={setCode} onFocus={onInputFocus} />
      <ZButton
        title={isBusy ? '正在进入…' : '以该用户查看'}
        style={{ width: '100%', margin: 0, opacity: isBusy ? 0.6 : 1 }}
        onPress={() => void redeem()}
      />
    </div>
  );
}
