declare module "libheif-js/libheif-wasm/libheif-bundle.mjs" {
  interface HeifImage {
    is_primary(): boolean;
    get_width(): number;
    get_height(): number;
    /** Fills the pixels; null when the picture can't be decoded. */
    display(pixels: ImageData, done: (pixels: ImageData | null) => void): void;
    free(): void;
  }
  export interface HeifLibrary {
    readonly HeifDecoder: new () => {
      readonly decoder: object | null;
      decode(bytes: Uint8Array): readonly HeifImage[];
    };
    heif_context_free(context: object): void;
  }
  export default function start(): HeifLibrary;
}
