/** The other half of `buttons.soak.ts`, so that two browsers share the work. */
import { testEveryButton } from './everyButton';

testEveryButton(1);
