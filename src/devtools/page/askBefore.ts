// The question before an action that can't be taken back.
import { Shared } from '#core/shared/Shared.ts';

interface Question {
  title: string;
  detail: string;
  sureText: string;
}

export function askBefore(question: Question, goOn: () => void): void {
  Shared.baseStore?.dialogStore.show({
    ...question,
    cancelText: '取消',
    onPressCancel: () => {},
    sureProps: { color: 'var(--warn)' },
    onPressSure: goOn,
  });
}
