import { testSignIns } from './testing/testSignIns';

testSignIns('phone account');
