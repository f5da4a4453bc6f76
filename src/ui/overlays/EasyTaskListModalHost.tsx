// Shows the one-line entry sheet. It is mounted once, after the list picker, over which it can open.
import { observer } from 'mobx-react-lite';
import { CommonTrueSheet } from './CommonTrueSheet.tsx';
import { CreateEasyTaskListModal } from './CreateEasyTaskListModal.tsx';
import { easyTaskListModalStore } from './easyTaskListModalStore.ts';

export const EasyTaskListModalHost = observer(function EasyTaskListModalHost() {
  const { request } = easyTaskListModalStore;
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        easyTaskListModalStore.sheetRef = handle;
      }}
      label={request?.navTitle}
    >
      {request && (
        <CreateEasyTaskListModal
          key={request.showing}
          {...request}
          onEditText={(text) => easyTaskListModalStore.submit(text)}
        />
      )}
    </CommonTrueSheet>
  );
});
