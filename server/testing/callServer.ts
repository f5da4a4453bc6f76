// Calls a server in this process as the app does.
import type { Server } from '../createServer.ts';

export interface Answer {
  status: number;
  statusCode: string;
  message?: string;
  data: Record<string, unknown>;
}

export async function callServer(
  server: Server,
  path: string,
  body: unknown,
  token?: string,
  address?: string,
): Promise<Answer> {
  const response = await server.handle(
    new Request(`http://localhost/api/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
      body: typeof body === 'string' ? body : JSON.stringify(body),
    }),
    address,
  );
  return { status: response.status, ...((await response.json()) as Omit<Answer, 'status'>) };
}
