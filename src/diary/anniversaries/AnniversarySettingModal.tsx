// Whether the home page shows the nearest anniversary.
import type { CSSProperties } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#shell/services/useStores.ts';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { showNetErrorDialog } from '#ui/sync/showNetErrorDialog.tsx';
import { setAnniversaryInHome, useShowAnniversaryInHome } from './homeBanners.ts';

export function AnniversarySettingModal({ style }: { style?: CSSProperties }) {
  const user = useUser();
  const database = useDatabase();
  const preference = usePref(user);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const change = (isOn: boolean) => {
    if (preference) database.write(() => setAnniversaryInHome(preference, isOn, showNetErrorDialog));
  };
  return (
    <div style={{ paddingBottom: insetBottom + 16, ...style }}>
      <HeaderModal title="设置" titleStyle={{ fontSize: 16 }} />
      <SwitchCell
        title="显示最近的纪念日到首页"
        value={useShowAnniversaryInHome(user)}
        onValueChange={change}
        style={{ borderRadius: 'var(--r-8)' }}
      />
    </div>
  );
}
