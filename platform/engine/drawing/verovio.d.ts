/** What the engine uses of Verovio, which brings no types. */
declare module 'verovio/wasm' {
  export type VerovioModule = { readonly verovioModule: unique symbol };
  export default function createModule(): Promise<VerovioModule>;
}

declare module 'verovio/esm' {
  import type { VerovioModule } from 'verovio/wasm';

  export const LOG_ERROR: number;
  export function enableLog(level: number, module: VerovioModule): void;

  export class VerovioToolkit {
    constructor(module: VerovioModule);
    setOptions(options: Record<string, string | number | boolean>): void;
    loadData(data: string): boolean;
    redoLayout(options: { resetCache: boolean }): void;
    /** The loaded document in Verovio's own format, by pages when it isn't `scoreBased`. */
    getMEI(options: { scoreBased?: boolean }): string;
    getPageCount(): number;
    renderToSVG(page: number): string;
    destroy(): void;
  }
}
