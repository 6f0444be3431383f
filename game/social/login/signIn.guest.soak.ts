import { testSignIns } from './testing/testSignIns';

testSignIns('guest', 'guest without Facebook');
