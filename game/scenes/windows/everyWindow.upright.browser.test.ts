import { testEveryWindow } from '../testing/everyWindow';

testEveryWindow('upright');
