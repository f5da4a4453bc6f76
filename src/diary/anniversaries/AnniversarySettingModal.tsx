// Whether the home page shows the nearest anniversary.
import { observer } from 'mobx-react-lite';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BANNER_ANNIVERSARY, useBanner } from '#settings/homeBanners.ts';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';

/**
 * The switch has no confirm step: `setShown` gets the new value directly, and the setting is
 * shared through `useBanner` and not held in this component. `observer` renders it again when
 * observable state that it reads changes.
 */
export const AnniversarySettingModal = observer(function AnniversarySettingModal() {
  const [isShown, setShown] = useBanner(BANNER_ANNIVERSARY);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <div style={{ paddingBottom: insetBottom + 16 }}>
      <HeaderModal title="设置" titleStyle={{ fontSize: 16 }} />
      <SwitchCell
        title="显示最近的纪念日到首页"
        value={isShown}
        onValueChange={setShown}
        style={{ borderRadius: 'var(--r-8)' }}
      />
    </div>
  );
});
