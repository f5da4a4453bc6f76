// Applies a theme for a page: the screen is blocked meanwhile, and the user hears what came of it.
import { useState } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { APPLYING_FAILED, type ApplyResult } from './themeMarket.ts';

interface Applying {
  isApplying: boolean;
  /** Resolves to whether it was applied. */
  apply: (work: () => Promise<ApplyResult>, success: string) => Promise<boolean>;
}

export function useApplying(): Applying {
  const [isApplying, setIsApplying] = useState(false);
  const apply = async (work: () => Promise<ApplyResult>, success: string) => {
    if (isApplying) return false;
    setIsApplying(true);
    Loading.show();
    try {
      const result = await work();
      if (result?.success) showToastSuccess({ text1: success });
      else if (result) showToastError({ text1: result.message });
      return result?.success === true;
    } catch (error) {
      AppLogger.error('主题写入失败', error);
      showToastError({ text1: APPLYING_FAILED });
      return false;
    } finally {
      Loading.hide();
      setIsApplying(false);
    }
  };
  return { isApplying, apply };
}
