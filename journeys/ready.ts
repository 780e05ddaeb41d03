import { vi } from 'vitest';
import { findProgram } from './programs.ts';

// Files share a process, which costs less than one for each, and none of what they make.
vi.resetModules();

// Before a test's time begins to run.
await findProgram('web');
