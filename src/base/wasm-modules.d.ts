declare module "*.wasm.ts?bytes" {
  /** The compiled module as base64 */
  const bytes: string;
  export default bytes;
}
