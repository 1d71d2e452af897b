/** The quizzes' texts in English, German and Japanese. */
const table = `
What do you play? | Was spielen Sie? | どの楽器を演奏しますか？
Popular | Beliebt | 人気
Piano | Klavier | ピアノ
Violin | Geige | バイオリン
Vocals | Gesang | ボーカル
Trumpet | Trompete | トランペット
Saxophone | Saxofon | サックス
Percussion | Schlagzeug | 打楽器
Strings | Saiteninstrumente | 弦楽器
Guitar | Gitarre | ギター
Viola | Bratsche | ビオラ
Cello | Cello | チェロ
Contrabass | Kontrabass | コントラバス
Banjo | Banjo | バンジョー
Ukulele | Ukulele | ウクレレ
Other strings | Andere Saiteninstrumente | その他の弦楽器
Brass | Blechbläser | 金管楽器
Trombone | Posaune | トロンボーン
French horn | Horn | ホルン
Tuba | Tuba | チューバ
Other brass | Andere Blechbläser | その他の金管楽器
Woodwinds | Holzbläser | 木管楽器
Flute | Flöte | フルート
Clarinet | Klarinette | クラリネット
Oboe | Oboe | オーボエ
Bassoon | Fagott | ファゴット
Other woodwinds | Andere Holzbläser | その他の木管楽器
Free reeds and pipes | Zungen und Pfeifen | オルガン・リード楽器
Organ | Orgel | オルガン
Accordion | Akkordeon | アコーディオン
Other free reeds | Andere Zungeninstrumente | その他のリード楽器
Other | Andere | その他
Another instrument | Ein anderes Instrument | その他の楽器

What do you like to hear? | Was hören Sie gern? | どんな音楽が好きですか？
Classical | Klassik | クラシック
Pop | Pop | ポップ
Soundtrack | Filmmusik | サウンドトラック
Rock | Rock | ロック
Jazz | Jazz | ジャズ
Religious Music | Geistliche Musik | 宗教音楽
Blues | Blues | ブルース
Folk | Folk | フォーク
Hip-Hop | Hip-Hop | ヒップホップ
Electronic | Elektronische Musik | エレクトロニック
Country | Country | カントリー
New Age | New Age | ニューエイジ
Metal | Metal | メタル
Reggae & Ska | Reggae & Ska | レゲエ・スカ
R&B Funk & Soul | R&B, Funk & Soul | R&B・ファンク・ソウル
Disco | Disco | ディスコ
Darkwave | Darkwave | ダークウェーブ
World Music | Weltmusik | ワールドミュージック
Experimental | Experimentelle Musik | 実験音楽
Comedy | Comedy | コメディ
Pop Rock | Poprock | ポップロック
Christmas Music | Weihnachtsmusik | クリスマス音楽
Game Music | Musik aus Spielen | ゲーム音楽
Singer-Songwriter | Singer-Songwriter | シンガーソングライター
Modern Classical | Moderne Klassik | 現代クラシック
Cinematic | Cinematic | シネマティック
Soul Pop | Soulpop | ソウルポップ
Alternative Rock | Alternative Rock | オルタナティブロック
Indie Pop | Indiepop | インディーポップ
Neoclassical | Neoklassik | ネオクラシカル
Piano Rock | Pianorock | ピアノロック
Folk Pop | Folkpop | フォークポップ
Dance Pop | Dancepop | ダンスポップ
Traditional Pop | Traditioneller Pop | トラディショナルポップ
Vocal Jazz | Vocal Jazz | ボーカルジャズ
Electropop | Elektropop | エレクトロポップ
Chamber Pop | Kammerpop | チェンバーポップ
Art Pop | Artpop | アートポップ
Hard Rock | Hardrock | ハードロック

How far have you come? | Wie weit sind Sie? | 演奏のレベルは？
Beginner | Ich fange an | 初心者
I can read notation | Ich kann Noten lesen | 楽譜が読める
Intermediate | Fortgeschritten | 中級者
Professional | Profi | プロ
Virtuoso | Virtuos | 名手

How old are you? | Wie alt sind Sie? | 年齢を教えてください
Under 18 | Unter 18 | 18歳未満
18 to 29 | 18 bis 29 | 18〜29歳
30 to 44 | 30 bis 44 | 30〜44歳
45 to 59 | 45 bis 59 | 45〜59歳
60 or more | 60 oder älter | 60歳以上

What would you like to do next? | Was möchten Sie als Nächstes tun? | 次に何をしたいですか？
Learn a new piece | Ein neues Stück lernen | 新しい曲を覚える
Play with others | Mit anderen spielen | 仲間と演奏する
Read better | Besser Noten lesen | 譜読みを上達させる
Play by ear | Nach Gehör spielen | 耳で聴いて弾く

You’re in good company | Sie sind in guter Gesellschaft | たくさんの仲間がいます
Thousands of {id37} have found their next piece here. Yours is waiting on the stand. | Tausende haben hier ihr nächstes Stück gefunden. Ihres liegt schon auf dem Pult. | 何千人もの演奏者がここで次の一曲を見つけました。あなたの一曲も譜面台で待っています。
Ten minutes a day | Zehn Minuten am Tag | 1日10分
That’s all it takes. We’ll keep your page open. | Mehr braucht es nicht. Ihre Seite bleibt aufgeschlagen. | それだけで十分です。ページは開いたままにしておきます。
`;

/**
 * A line holds the English, German and Japanese text in this order. The separator includes the
 * spaces around the bar, so a text may contain commas, as in "R&B, Funk & Soul", but not the
 * separator itself. English answer titles have a further limit: quizzes.ts cuts its lists of
 * titles at a comma and a space, hence "R&B Funk & Soul" in the first column. Blank lines between
 * the groups become rows with a single empty column. They need no filter, because their
 * translations are undefined and translateQuizText then returns the text it was given.
 */
const rows = table.split('\n').map((line) => line.split(' | '));
/**
 * Leads from an English text to its translations by two-letter code. The key must match the title
 * in quizzes.ts exactly, including the curved apostrophe in "You’re in good company". For "Viola"
 * and "de-DE", the lookup cuts the locale to "de" and finds "Bratsche". English has no entry, so
 * "en-US" falls back to the given text, as does a text without a row. The row for "Other" serves
 * both instruments and genres. The German and Japanese texts leave out {id37}, so English words
 * such as "pianists" can't get into them.
 */
const texts = new Map(rows.map(([en, de, ja]) => [en, new Map(Object.entries({ de, ja }))]));

/** Translates an English text of a quiz. `language` can be a locale such as "de-DE". */
export const translateQuizText = (text: string, language: string) => texts.get(text)?.get(language.slice(0, 2)) ?? text;
