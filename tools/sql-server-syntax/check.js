// Reads a JSON list of statements and prints those that SQL Server wouldn't take, since no such
// server runs where the tests do. Numbered places may be written ":1" or "@p1".
const { Parser } = require('node-sql-parser/build/transactsql');

// What the parser lets through although it belongs to other servers.
const foreign = [/\bLIMIT\b/i, /\bNOW\s*\(/i, /\|\|/, /\bIF\s+NOT\s+EXISTS\b/i, /\bADD\s+COLUMN\b/i,
                 /\bENGINE\s*=/i, /\bSERIAL\b/i, /\bTRUE\b|\bFALSE\b/i];

// What it doesn't know although SQL Server does.
const unknown = /\bSET IDENTITY_INSERT \w+ (ON|OFF)(; |$)/g;

function problem(statement) {
  const text = statement.replace(/(?<![\w:']):(\d+)/g, '@p$1').replace(unknown, '');
  const withoutTexts = text.replace(/'(?:[^']|'')*'/g, "''");
  const word = foreign.map((pattern) => withoutTexts.match(pattern)).find(Boolean);
  if (word) return `"${word[0]}" belongs to another server`;
  try {
    new Parser().astify(text, { database: 'transactsql' });
  } catch (error) {
    const at = error.location ? text.slice(error.location.start.offset).slice(0, 30) : '';
    return `not understood at "${at}"`;
  }
  return null;
}

const statements = JSON.parse(require('fs').readFileSync(0, 'utf8'));
const problems = statements.map((text) => [problem(text), text]).filter(([found]) => found);
for (const [found, text] of problems) console.log(`${found}:\n${text}\n`);
process.exitCode = problems.length ? 1 : 0;
