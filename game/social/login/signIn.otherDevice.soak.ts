import { testSignIns } from './testing/testSignIns';

testSignIns('new phone', 'tablet');
