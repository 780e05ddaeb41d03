import { awaitBuild } from '../builds.ts';

// Waits for the build here, so that it doesn't count towards a test's timeout.
await awaitBuild('phones');
