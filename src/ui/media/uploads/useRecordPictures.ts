// All pictures of a record for whoever draws them: those that it lists, then those on their way, and what the user does to them.
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Size } from '#platform/screen/window/viewport.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { checkTaskUploadUsage } from '#sync/storage/uploadUsage.ts';
import { openImagePicker } from '#ui/media/openImagePicker.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { changePictures, isOfForm, type PicturesChange } from './recordPictures.ts';
import type { UploadItem } from './UploadItem.ts';
import { uploadStore } from './UploadStore.ts';

export interface RecordPicturesProps {
  /** The addresses that the record lists now. */
  datas: readonly string[];
  /** The most pictures that it may have. */
  limitCnt?: number;
  /** The record's id. */
  oid: string;
  type: UploadType;
  /**
   * For a form, whose record is still to be made: it keeps the new list and gives it back as `datas`. The lists of tasks, journal
   * and diary entries change without it, also when the page has gone.
   */
  onUpdateImages?: (urls: string[]) => void;
  /** Each picture is cut to this size by the user. In pixels. */
  cutTo?: Size;
}

export interface RecordPicture {
  /** Stays the same when the picture moves from the device into the record. */
  readonly key: string;
  /** What the viewer shows. */
  readonly uri: string;
  /** For smaller copies. Empty until this device has drawn one. */
  readonly address: string;
  /** Until the record lists it. */
  readonly item?: UploadItem;
}

/** Only for MobX observers. */
export function useRecordPictures({
  datas,
  limitCnt = 1,
  oid,
  type,
  onUpdateImages,
  cutTo,
}: RecordPicturesProps) {
  const { bottomModalStore } = useStores();
  const owner = { userId: useUser()._id, type, oid };
  const pictures: RecordPicture[] = [
    ...datas.map((url) => ({ key: url.split('/').slice(-KEY_PARTS).join('/'), uri: url, address: url })),
    ...uploadStore.itemsOf(owner).map((item) => ({
      key: [item.userId, item.oid, item.imgName].join('/'),
      // Only who reads them renders when they change, not the whole grid.
      get uri() {
        return item.localImg;
      },
      get address() {
        return item.hasCopy ? item.address : '';
      },
      item,
    })),
  ];

  // The user's answer to a question may come after further pictures.
  const listed = useRef(datas);
  useLayoutEffect(() => {
    listed.current = datas;
  });
  const change = (update: PicturesChange) => {
    if (isOfForm(type)) onUpdateImages?.(update(listed.current));
    else if (!changePictures(owner, update)) showToastError({ text1: '操作失败' });
  };
  const readyForForm = isOfForm(type) ? uploadStore.readyOf(owner) : [];
  const takeReady = useEffectEvent(() => {
    onUpdateImages?.([...datas, ...readyForForm.map(({ urlHttp }) => urlHttp)]);
    uploadStore.settle(readyForForm);
  });
  useEffect(() => {
    if (readyForForm.length > 0) takeReady();
  }, [readyForForm.length]);

  return {
    pictures,
    hasRoom: pictures.length < limitCnt,
    add: async () => {
      const isCounted = type === UploadType.task || type === UploadType.note;
      if (isCounted && !checkTaskUploadUsage(pictures.length)) return;
      void bottomModalStore.hide();
      const isCut = cutTo !== undefined;
      const options = { ...cutTo, limitCnt: limitCnt - pictures.length, compressImageQuality: 1 };
      uploadStore.add(owner, await openImagePicker(options, isCut), isCut);
    },
    remove: ({ uri, item }: RecordPicture) => {
      if (item && uploadStore.items.includes(item)) uploadStore.remove(item);
      else change((urls) => urls.filter((url) => url !== (item?.urlHttp ?? uri)));
    },
    moveToFront: ({ uri }: RecordPicture) => {
      change((urls) => (urls.includes(uri) ? [uri, ...urls.filter((url) => url !== uri)] : [...urls]));
    },
  };
}

/** Of an address: user, record and name. */
const KEY_PARTS = 3;
