import { testSignIns } from './testing/testSignIns';

testSignIns('phone account without Facebook', 'new phone without Facebook');
