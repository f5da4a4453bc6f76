// Pictures on their way into a record. No server is needed here: an upload takes a second, and the first try of every choice's
// second picture fails.
import { useState } from 'react';
import { createNoteDoc } from '#core/records/journalDocs.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { Note } from '#core/schema/Note.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { localAddress } from '#platform/device/localFile.ts';
import { OssUtils, uploadProgress } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { UploadComponent } from '#ui/media/UploadComponent.tsx';
import css from './MediaSection.module.css';
import { samplePicture } from './samplePicture.ts';
import { Specimen, Specimens } from './Specimen.tsx';

/**
 * Swaps the app's upload function, as this module loads, for one that counts up on uploadProgress
 * and then answers with a blob address. Below it are two UploadComponents: one shows the
 * attachment of a Note that is written to the database first, the other a list in React state that
 * it updates itself through onUpdateImages.
 */
const tried = new Set<string>();

// Ten steps of 100 ms make the second. The counts run from 0 to 9 of 10, so a progress bar gets to
// 90% before the answer comes.
OssUtils.uploadToOssWithType = async (userId, _type, oid, name, localPath) => {
  for (let currentSize = 0; currentSize < 10; currentSize += 1) {
    uploadProgress.notify({ filepath: localPath, currentSize, totalSize: 10 });
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  // The name goes into the set before the refusal is returned, so "a_2.jpg" fails once and a retry
  // under the same name succeeds.
  const fails = name.endsWith('_2.jpg') && !tried.has(name);
  tried.add(name);
  if (fails) return { failure: 'refused' };
  const content = await (await fetch(await localAddress(localPath))).blob();
  // The end of an address tells which picture it is.
  return { url: `${URL.createObjectURL(content)}#/${userId}/${oid}/${name}` };
};

export const UploadsSection = () => (
  <Specimens>
    <Specimen name="UploadComponent of a journal entry">
      <EntryPictures />
    </Specimen>
    <Specimen name="UploadComponent of a form">
      <FormPictures />
    </Specimen>
  </Specimens>
);

function EntryPictures() {
  const database = useDatabase();
  // The initializer writes the note during the first render, before the query below looks for it;
  // that is what the `!` there relies on.
  const [id] = useState(() => {
    const _id = newObjectId();
    const texts = { title: '', content: '', rating: 0 };
    const attachment = [0, 1].map(samplePicture);
    database.write(() => createNoteDoc({ _id, ...texts, startDate: new Date(), attachment }));
    return _id;
  });
  const note = useQuery(Note).items.find(({ _id }) => _id === id)!;
  return (
    <div className={css.pictures}>
      <UploadComponent type={UploadType.note} oid={id} datas={note.attachment} limitCnt={30} coverFirst />
    </div>
  );
}

function FormPictures() {
  const [id] = useState(newObjectId);
  const [urls, setUrls] = useState<string[]>([]);
  return (
    <div className={css.pictures}>
      <UploadComponent
        type={UploadType.suggestion}
        oid={id}
        datas={urls}
        limitCnt={3}
        onUpdateImages={setUrls}
      />
      <output>{urls.length}</output>
    </div>
  );
}
