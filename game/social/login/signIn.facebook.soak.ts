import { testSignIns } from './testing/testSignIns';

testSignIns('Facebook account');
