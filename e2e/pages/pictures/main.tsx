// The whole app, with the pictures of a task in a dialog.
import '../sync/main.ts';
import { useState } from 'react';
import { useQuery } from '#core/screen/useQuery.ts';
import { Task } from '#core/schema/Task.ts';
import { Shared } from '#core/shared/Shared.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { StaticPaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { UploadComponent } from '#ui/media/UploadComponent.tsx';

function TaskPictures({ title }: { title: string }) {
  // Takes the first task with this title. There must be one: without it `task` is undefined and
  // reading its id throws.
  const task = useQuery(Task).items.find((each) => each.title === title)!;
  // Kept in the component, so the count survives new renders but starts at 0 after a new mount.
  const [presses, setPresses] = useState(0);
  return (
    <StaticPaneSizeProvider width={300} height={300}>
      <UploadComponent type={UploadType.task} oid={task._id} datas={task.attachment} limitCnt={30} />
      <button type="button" onClick={() => setPresses(presses + 1)}>{`按了 ${presses} 次`}</button>
      <output>{task.attachment.length}</output>
    </StaticPaneSizeProvider>
  );
}

const handles = {
  // Needs the app to have set up its base store; before that the call throws.
  open: (title: string): void =>
    Shared.baseStore!.customDialogStore.show({
      label: title,
      // Only the title is held, and each render looks the task up again, so its attachments aren't
      // frozen at the moment of opening.
      renderContent: () => <TaskPictures title={title} />,
    }),
  close: (): void => Shared.baseStore!.customDialogStore.hide(),
};

declare global {
  interface Window {
    pictures: typeof handles;
  }
}
window.pictures = handles;
