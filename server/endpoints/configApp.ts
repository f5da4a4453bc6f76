// Keeps the description of each device that an account uses, and from where.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

const shortText = v.pipe(v.string(), v.maxLength(200));

export const configApp = endpoint({
  path: 'v3/config/app',
  access: 'account',
  limit: { calls: 30, per: 60_000 },
  largestBody: 10_000,
  isKept: true,
  body: v.object({
    deviceInfo: v.optional(
      v.object({
        deviceId: shortText,
        deviceName: shortText,
        deviceModel: shortText,
        platform: shortText,
        osVersion: shortText,
      }),
    ),
  }),
  handle({ body: { deviceInfo }, account, caller, backend, now }) {
    // A session from impersonate is marked as viewing and leaves no network behind. queueOf in
    // codes.ts takes a noted network for one that the owner has used, which a developer's is not.
    if (!account.viewing) backend.networks.note(account.id, caller.network, now);
    // A missing description and an empty deviceId both count as success, with no device row
    // written.
    if (!deviceInfo?.deviceId) return success();
    backend.database
      .prepare('INSERT OR REPLACE INTO devices (account, device, json, seenAt) VALUES (?, ?, ?, ?)')
      .run(account.id, deviceInfo.deviceId, JSON.stringify(deviceInfo), now);
    return success();
  },
});
