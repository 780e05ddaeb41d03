import { findProgram } from '../programs.ts';

// Before a test's time begins to run.
await findProgram('phones');
