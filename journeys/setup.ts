import { startBuilding } from './programs.ts';

export default () => startBuilding('web');
