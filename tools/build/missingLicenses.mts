/**
 * Copyright lines of libraries whose packages contain no license file. They are from the code or the README of the
 * package, or name the author in its package.json.
 */
const copyrightLines: Record<string, string> = {
  '@react-native/assets-registry': 'Copyright (c) Meta Platforms, Inc. and affiliates.',
  '@react-native/normalize-color': 'Copyright (c) Meta Platforms, Inc. and affiliates.',
  '@react-native/normalize-colors': 'Copyright (c) Meta Platforms, Inc. and affiliates.',
  'deprecated-react-native-prop-types': 'Copyright (c) Facebook, Inc. and its affiliates.',
  'fft.js': 'Copyright Fedor Indutny, 2017.',
  'react-native-sortables': 'Copyright (c) Mateusz Łopaciński (https://github.com/MatiPl01)',
  // Its README calls it a fork of sax, whose license begins with the first line.
  saxes: `Copyright (c) Isaac Z. Schlueter and Contributors
Copyright (c) Louis-Dominique Dubeau <ldd@lddubeau.com>`,
};

const licenseTexts: Record<string, string> = {
  MIT: `Permission is hereby granted, free of charge, to any person obtaining a copy
of this software and associated documentation files (the "Software"), to deal
in the Software without restriction, including without limitation the rights
to use, copy, modify, merge, publish, distribute, sublicense, and/or sell
copies of the Software, and to permit persons to whom the Software is
furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all
copies or substantial portions of the Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR
IMPLIED, INCLUDING BUT NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY,
FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE
AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER
LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM,
OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE
SOFTWARE.`,
  ISC: `Permission to use, copy, modify, and/or distribute this software for any
purpose with or without fee is hereby granted, provided that the above
copyright notice and this permission notice appear in all copies.

THE SOFTWARE IS PROVIDED "AS IS" AND THE AUTHOR DISCLAIMS ALL WARRANTIES
WITH REGARD TO THIS SOFTWARE INCLUDING ALL IMPLIED WARRANTIES OF
MERCHANTABILITY AND FITNESS. IN NO EVENT SHALL THE AUTHOR BE LIABLE FOR
ANY SPECIAL, DIRECT, INDIRECT, OR CONSEQUENTIAL DAMAGES OR ANY DAMAGES
WHATSOEVER RESULTING FROM LOSS OF USE, DATA OR PROFITS, WHETHER IN AN
ACTION OF CONTRACT, NEGLIGENCE OR OTHER TORTIOUS ACTION, ARISING OUT OF
OR IN CONNECTION WITH THE USE OR PERFORMANCE OF THIS SOFTWARE.`,
};

/** Returns the license text of a library without a license file. The build fails if its copyright line is missing. */
export function getMissingLicense(name: string, license: string) {
  const copyrightLine = copyrightLines[name];
  const text = licenseTexts[license];
  if (copyrightLine && text) return `${copyrightLine}\n\n${text}\n`;
  throw new Error(`${name} (${license}) contains no license file. Add its license to tools/build/missingLicenses.mts.`);
}
