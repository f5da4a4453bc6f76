// `npm run feedback`: lists what users have written to the makers, with the conversation below each.
// `npm run feedback -- 65f0… "谢谢！"`: answers one. The user sees it after the next sync, also while the server runs.
import { stripVTControlCharacters } from 'node:util';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { BUCKET, LOCAL_ENDPOINT } from '#core/settings.ts';
import { Backend } from './Backend.ts';
import { addressOf } from './listen.ts';
import { readSettings } from './settings.ts';
import { runProgram, StartError } from './StartError.ts';
import { joinDatabase } from './storage/openDatabase.ts';
import type { WireRecord } from './storage/RecordStore.ts';
import { realWorld } from './World.ts';

const timeText = (time: unknown) => new Date(time as number).toLocaleString('sv');

/** A stranger's text must not steer the terminal. */
const harmless = (text: unknown) => stripVTControlCharacters(String(text)).replaceAll(/[\p{Cc}--\n]/gv, '');

/** Records name no server. The one that runs here has the pictures. */
const openable = (picture: string): string =>
  picture.replace(
    `https://${BUCKET}.${LOCAL_ENDPOINT}`,
    `${addressOf(readSettings(process.env))}/storage/${BUCKET}`,
  );

function show({ accounts, feedbackReplies }: Backend, feedback: WireRecord): void {
  const { _id, createdBy, createdAt, type, content, attachment } = feedback;
  const user = harmless(accounts.user(createdBy as string)?.name ?? createdBy);
  console.log(`\n${_id}  ${timeText(createdAt)}  ${user}  ${type === 'newDemand' ? '新需求' : '反馈问题'}`);
  console.log(harmless(content));
  for (const picture of attachment as string[]) console.log(openable(harmless(picture)));
  for (const reply of feedbackReplies.list(_id)) {
    const author = reply.author === null ? 'Kestova' : user;
    console.log(`  ${timeText(reply.createdAt)}  ${author}: ${harmless(reply.content)}`);
  }
}

function answer(backend: Backend, id: string, content: string): void {
  const feedback = backend.records.get('Suggestion', id);
  if (!feedback) throw new StartError(`There is no feedback "${id}". Without an id, all of it is listed.`);
  if (!content) throw new StartError('Give the answer in quotes after the id.');
  backend.transaction(() => {
    backend.feedbackReplies.add(feedback, { author: null, createdAt: Date.now(), content });
    backend.deliveries.add(feedback.createdBy as string, { answeredFeedback: id });
  });
  show(backend, feedback);
}

await runProgram(() => {
  const backend = new Backend(joinDatabase(readSettings(process.env).dataFolder), realWorld);
  const [id, ...words] = process.argv.slice(2);
  try {
    if (id) answer(backend, id.trim(), words.join(' ').trim());
    else {
      const all = backend.records
        .listAll('Suggestion')
        .filter(({ docStatus }) => !isDeleted(docStatus as number));
      for (const feedback of all) show(backend, feedback);
      if (all.length === 0) console.log('Nobody has written yet.');
    }
  } finally {
    backend.database.close();
  }
});
