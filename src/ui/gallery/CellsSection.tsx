// Buttons, rows, labels and text fields, for the gallery.
import { useState } from 'react';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { ModalCell } from '#ui/controls/ModalCell.tsx';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { SwitchCell } from '#ui/controls/SwitchCell.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { NoteEditor } from '#ui/editor/NoteEditor.tsx';
import { useTextDraft } from '#ui/editor/useTextDraft.ts';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import css from './CellsSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

const LISTS = ['收集箱', '新家装修', '乐乐幼升小资料准备和面试安排，还有体检'];

export function CellsSection() {
  const [list, setList] = useState('新家装修');
  const [isOn, setIsOn] = useState(true);
  return (
    <Specimens>
      <Specimen name="ZButton">
        <div className={css.stack}>
          <ZButton title="确定" />
          <ZButton title="确定" disabled />
        </div>
      </Specimen>
      <Specimen name="HeaderModal">
        <HeaderModal title="选择清单" />
        <HeaderModal title="选择清单" right="完成" onPressRight={() => {}} />
      </Specimen>
      <Specimen name="SelectCell">
        {LISTS.map((title) => (
          <SelectCell
            key={title}
            title={title}
            isSelected={title === list}
            renderLeft={title === '收集箱' ? () => <span className={css.dot} /> : undefined}
            onPress={() => setList(title)}
          />
        ))}
      </Specimen>
      <Specimen name="SwitchCell">
        <SwitchCell
          title="底部导航点击震动"
          value={isOn}
          onValueChange={setIsOn}
          style={{ borderRadius: '12px 12px 0 0' }}
        />
        <SwitchCell
          title="自动同步"
          subtitle="打开后，每隔一段时间自动同步一次，会多用一些电量和流量"
          value={!isOn}
          onValueChange={(value) => setIsOn(!value)}
          style={{ borderRadius: '0 0 12px 12px' }}
        />
      </Specimen>
      <Specimen name="ModalCell">
        <ModalCell title="时间" icon="icon_time" detail="10:00" showDelete onPressDelete={() => {}} />
        <ModalCell title="提醒" icon="icon_bell" detail="提前30分钟" />
        <ModalCell title="重复" icon="icon_repeat" detail="每周一、周二、周三、周四、周五、周六重复" />
        <ModalCell title="结束重复" icon="icon_repeat" detail="永不结束" detailColor="var(--sub-title)" />
      </Specimen>
      <Specimen name="NoteEditor">
        <SharedNote />
      </Specimen>
      <Specimen name="EmptyView">
        <EmptyView height={280} />
      </Specimen>
      <Specimen name="EmptyView onPress">
        <EmptyView height={280} tips="没有任务，快去添加吧!" onPress={() => {}} />
      </Specimen>
    </Specimens>
  );
}

const NOTES = ['这周去看了海', '这周去看了海，还吃了螃蟹', '这周没有出门'];

/** A text that another device changes, also while it is open here. */
function SharedNote() {
  const [stored, setStored] = useState(NOTES[0]!);
  const { text, change, leave } = useTextDraft({
    stored,
    save(typed) {
      setStored(typed);
      return true;
    },
  });
  const receive = () => setStored(NOTES[(NOTES.indexOf(stored) + 1) % NOTES.length]!);
  return (
    <div className={css.stack}>
      {/* The field keeps the focus */}
      <div onMouseDown={(event) => event.preventDefault()}>
        <ZButton title="另一台设备修改" onPress={receive} />
      </div>
      <NoteEditor value={text} onChangeContent={change} onBlur={leave} />
    </div>
  );
}
