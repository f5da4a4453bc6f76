// Every call that the server answers.
import type { Endpoint } from './endpoint.ts';
import { configApp } from './endpoints/configApp.ts';
import { crashFallback } from './endpoints/crashFallback.ts';
import { status } from './endpoints/status.ts';

export const endpoints: readonly Endpoint[] = [status, configApp, crashFallback];
