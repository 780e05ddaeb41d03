import { vi } from 'vitest';
import { awaitBuild } from './builds.ts';

// Give each test file fresh modules. The files share a process, which is faster than one process for each.
vi.resetModules();

// Waits for the build here, so that it doesn't count towards a test's timeout.
await awaitBuild('web');
