// Before the first browser test: the build that they run is the one of the files as they are.
import { buildApp } from '../../scripts/buildApp.ts';

// Playwright asks for a default export.
// oxlint-disable-next-line import/no-default-export
export default buildApp;
