import { testEveryWindow } from '../testing/everyWindow';

testEveryWindow('square');
