// Menus that open beside their button, for the gallery: one button in each corner.
import { MoreVerticalIcon } from '#ui/icons/outlineIcons.ts';
import { PopLongPressView } from '#ui/menus/PopLongPressView.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { SmartPopButton } from '#ui/menus/SmartPopButton.tsx';
import { showToastInfo } from '#ui/overlays/showToast.ts';
import css from './MenusSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

const say = (text1: string) => showToastInfo({ text1 });

const renderMenu = () => (
  <PopMenuCard>
    {['标记完成', '放弃任务', '调整标签', '删除任务'].map((title) => (
      <PopMenuItem key={title} title={title} onPress={() => say(title)} />
    ))}
  </PopMenuCard>
);

export const MenusSection = () => (
  <Specimens>
    <Specimen name="SmartPopButton smartLeft, smartRight">
      <div className={css.ends}>
        <SmartPopButton
          className="icon-button"
          aria-label="右侧菜单"
          strategy="smartRight"
          offsetX={8}
          renderPopView={renderMenu}
        >
          <MoreVerticalIcon color="currentColor" />
        </SmartPopButton>
        <SmartPopButton className="icon-button" aria-label="左侧菜单" offsetX={-8} renderPopView={renderMenu}>
          <MoreVerticalIcon color="currentColor" />
        </SmartPopButton>
      </div>
    </Specimen>
    <Specimen name="PopLongPressView">
      <PopLongPressView
        className={css.tile}
        renderPopView={() => (
          <PopMenuCard>
            <PopMenuItem title="设为封面" onPress={() => say('设为封面')} />
          </PopMenuCard>
        )}
      >
        <button type="button" onClick={() => say('打开图片')}>
          长按图片
        </button>
      </PopLongPressView>
    </Specimen>
  </Specimens>
);
