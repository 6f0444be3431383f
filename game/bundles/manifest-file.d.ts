/** Written by the packer and compiled into the game script. */
declare module '#manifest' {
  const manifest: import('./manifest').Manifest;
  export default manifest;
}
