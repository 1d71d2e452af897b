/** Types for the parts of Verovio that the engine uses. Verovio has none of its own. */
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
    /** Returns the loaded document in MEI, Verovio's own format. If `scoreBased` is false, it's divided into pages. */
    getMEI(options: { scoreBased?: boolean }): string;
    getPageCount(): number;
    renderToSVG(page: number): string;
    destroy(): void;
  }
}
