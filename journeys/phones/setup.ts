import { startBuild } from '../builds.ts';

export default () => startBuild('phones');
