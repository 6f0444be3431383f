import { testEveryWindow } from '../testing/everyWindow';

testEveryWindow('wide');
