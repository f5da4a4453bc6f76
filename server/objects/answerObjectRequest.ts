// The object storage: the same calls as the public service's, at /storage/BUCKET/KEY. Devices put their files here and
// everybody who knows an address loads pictures from it.
import type { Backend } from '../Backend.ts';
import { readBody, tellNearlyFull } from '../limits/readBody.ts';
import { checkSignature } from './checkSignature.ts';
import { digestOf, type StoredObject } from './ObjectStore.ts';
import { removeUnnamedPictures } from './removeUnnamedPictures.ts';
import { drawSample, sampleNameOf } from './samplePictures.ts';
import type { Original } from './SmallerCopies.ts';
import { StorageError } from './StorageError.ts';

/** Bytes. */
const LARGEST_OBJECT = 30_000_000;
const HOUR = 60 * 60_000;
const DAILY = { calls: 1000, per: 24 * HOUR };
/** Of an account's files, by each network. Names are made of the time: who knows a task could find its pictures by trying them all. */
const MISSES = { calls: 100, per: HOUR };
/** Visitors cost nothing, so anybody can be many of them. Of each room they get this share. */
const VISITORS_SHARE = 0.05;
/** Bytes that pictures leave free for everybody's texts, and what visitors leave to all others besides. */
const KEPT_FREE = { formal: 1_000_000_000, visitor: 3_000_000_000 };
/** Each goes through everybody's records. */
const LOOKS_FOR_ROOM = { calls: 30, per: HOUR };
/** What a picture can't be when it comes from somebody else: a page with scripts under the app's own address. */
const PICTURE = /^image\/(?:jpeg|png|webp|gif|avif|bmp|heic|heif)$/;

/** The name of a file says whose it is: nobody writes under another's, and nobody else reads the logs. */
const KEY_PATTERNS = [
  /^avatar\/(?<account>[0-9a-f]{24})_\d+\.jpg$/,
  /^(?:task|suggestion|noteAtta|themePhone|diary)\/(?<account>[0-9a-f]{24})\/[0-9a-f]{24}\/[\w-][\w.-]{0,99}$/,
  /^logs\/sync\/(?<account>[0-9a-f]{24})\/\d{4}-\d\d-\d\d\.json$/,
];

/** null for a key that no account may write. */
export function ownerOfKey(key: string): string | null {
  for (const pattern of KEY_PATTERNS) {
    const account = pattern.exec(key)?.groups?.account;
    if (account) return account;
  }
  return null;
}

const isPrivate = (key: string): boolean => key.startsWith('logs/');

const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Expose-Headers': 'ETag',
  'Cross-Origin-Resource-Policy': 'cross-origin',
};

interface Question {
  request: Request;
  /** Where it comes from. */
  network: string;
  backend: Backend;
  resource: string;
  key: string;
  now: number;
}

const toETag = (digest: string) => `"${Buffer.from(digest, 'base64').toString('hex').toUpperCase()}"`;

function checkOwner({ request, backend, resource, key, now }: Question): string {
  const account = checkSignature(request, resource, backend.storageKeys, now);
  if (ownerOfKey(key) !== account) throw new StorageError('AccessDenied');
  return account;
}

function hasRoom({ accounts, objects, world }: Backend, account: string, size: number): boolean {
  const room = world.roomForPictures * (accounts.isVisitor(account) ? VISITORS_SHARE : 1);
  return objects.sizeOfAll(account) + size <= room;
}

/** Throws the refusal. A full account stays full; a full disk may have room again later, and the app asks again by itself. */
function checkRoom(backend: Backend, account: string, size: number): void {
  const { accounts } = backend;
  if (!hasRoom(backend, account, size)) throw new StorageError('QuotaExceeded');
  const kept = accounts.isVisitor(account) ? KEPT_FREE.visitor : KEPT_FREE.formal;
  if (backend.freeSpace - size > kept) return;
  tellNearlyFull(backend);
  throw new StorageError('ServerBusy');
}

async function put(question: Question): Promise<Response> {
  const { request, network, backend, key, now } = question;
  const { accounts, limiter, objects, turns } = backend;
  const account = checkOwner(question);
  // Several devices that return what a backup lacks may send as many: none of them must give up.
  if (!limiter.allows(`object ${account}`, DAILY, now)) throw new StorageError('ServerBusy');
  const type = request.headers.get('Content-Type') ?? '';
  if (!isPrivate(key) && !PICTURE.test(type)) throw new StorageError('AccessDenied');

  // A copy that a device has kept must not take the place of the picture itself.
  const isOnlyForWant = request.headers.get('x-oss-forbid-overwrite') === 'true';
  const checkWant = () => {
    if (isOnlyForWant && objects.find(key)) throw new StorageError('FileAlreadyExists');
  };
  checkWant();

  const store = (content: Buffer): string => {
    checkWant();
    // The account may be gone by now, and its credentials live on for a while.
    if (!accounts.user(account)) throw new StorageError('AccessDenied');
    checkRoom(backend, account, content.length);
    const digest = digestOf(content);
    if ((request.headers.get('Content-MD5') ?? digest) !== digest) throw new StorageError('InvalidDigest');
    backend.transaction(() => objects.put(key, account, { type, digest }, content));
    return digest;
  };
  const sender = { account, network };
  const take = async (content: Buffer) => {
    if (!isPrivate(key) && !(await backend.smallerCopies.isDrawable(content, sender)))
      throw new StorageError('AccessDenied');
    const isFull = !hasRoom(backend, account, content.length);
    if (isFull && limiter.allows(`room ${account}`, LOOKS_FOR_ROOM, now)) {
      await removeUnnamedPictures(backend, sender, account);
    }
    return turns.take(sender, () => store(content));
  };
  const digest = await readBody(backend, request, LARGEST_OBJECT, sender, take, 'pictures');
  if (digest === 'noRoom') throw new StorageError('ServerBusy');
  if (digest === 'tooLarge') throw new StorageError('EntityTooLarge');
  return new Response(null, { headers: { ETag: toETag(digest) } });
}

const instructionOf = (request: Request): string =>
  new URL(request.url).searchParams.get('x-oss-process') ?? '';

const copyOf = ({ request, network, backend }: Question, original: Original, instruction: string) =>
  backend.smallerCopies.get(original, instruction, { account: null, network }, request.signal);

async function getSample(question: Question, name: string): Promise<Response> {
  const original = { name: `sample ${name}`, read: () => drawSample(name) };
  const copy = await copyOf(question, original, instructionOf(question.request) || 'image/resize,w_720');
  if (!copy) throw new StorageError('NoSuchKey');
  return new Response(copy.content, {
    headers: { 'Content-Type': copy.type, 'Cache-Control': 'public, max-age=31536000, immutable' },
  });
}

/** Whoever guesses too much finds nothing more there, also where there is something. */
function find({ network, backend, key, now }: Question): StoredObject {
  const { limiter, objects } = backend;
  const owner = ownerOfKey(key);
  const misses = `miss ${network} ${owner}`;
  if (limiter.isUsedUp(misses, MISSES, now)) throw new StorageError('ServerBusy');
  const object = objects.find(key);
  if (object) return object;
  // Of a deleted account there may be nothing left to guess, and others may still show what it had.
  const isGuess = owner !== null && objects.sizeOfAll(owner) > 0;
  // Nor does it tell anything new to ask twice: a page with lost pictures does so whenever it is shown.
  const isNew = () => limiter.allows(`miss ${network} ${key}`, { calls: 1, per: MISSES.per }, now);
  if (isGuess && isNew()) limiter.count(misses, MISSES, now);
  throw new StorageError('NoSuchKey');
}

async function get(question: Question): Promise<Response> {
  const { request, backend, key } = question;
  const { objects, world } = backend;
  // Each name is another picture to draw: strangers get none of them.
  const sample = world.testAccountSecret === '' && sampleNameOf(key);
  if (sample) return getSample(question, sample);
  if (isPrivate(key)) checkOwner(question);
  const object = find(question);

  const original = { name: `${key} ${object.digest}`, read: () => objects.read(key) };
  const copy = await copyOf(question, original, instructionOf(request));
  const headers = {
    'Content-Type': copy?.type ?? object.type,
    'Content-Length': String(copy?.content.length ?? object.size),
    'Content-Security-Policy': "default-src 'none'; sandbox",
    'X-Content-Type-Options': 'nosniff',
    // A new picture has a new name.
    'Cache-Control': isPrivate(key) ? 'no-store' : 'public, max-age=31536000, immutable',
    ETag: toETag(object.digest),
  };
  return new Response(copy?.content ?? objects.stream(key), { headers });
}

async function answer(question: Question): Promise<Response> {
  const { request } = question;
  switch (request.method) {
    case 'GET':
    case 'HEAD':
      return get(question);
    case 'PUT':
      return put(question);
    case 'OPTIONS':
      return new Response(null, {
        headers: {
          'Access-Control-Allow-Methods': 'GET, HEAD, PUT',
          'Access-Control-Allow-Headers': request.headers.get('Access-Control-Request-Headers') ?? '',
          'Access-Control-Max-Age': '86400',
        },
      });
    default:
      throw new StorageError('MethodNotAllowed');
  }
}

export async function answerObjectRequest(
  request: Request,
  network: string,
  backend: Backend,
): Promise<Response> {
  const now = backend.world.clock();
  const resource = new URL(request.url).pathname.replace(/^\/storage/, '');
  const key = resource.replace(/^\/[^/]*\//, '');
  let response: Response;
  try {
    response = await answer({ request, network, backend, resource, key, now });
  } catch (error) {
    if (!(error instanceof StorageError)) throw error;
    response = error.toResponse(now);
  }
  for (const [name, value] of Object.entries(CORS)) response.headers.set(name, value);
  return response;
}
