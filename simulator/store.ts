import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { DatabaseSync, type StatementSync } from 'node:sqlite';

/** Records of one kind, in the order in which they were first written. */
interface Records<T> {
  get(id: string): T | undefined;
  all(): T[];
  put(id: string, record: T): T;
  /** Whether there was such a record. */
  remove(id: string): boolean;
}

/** Everything the simulator must remember: records as JSON, each under its kind and id. */
export class Store {
  readonly #database: DatabaseSync;
  /** Prepared once: the kitchen asks for its appliances twice a second. */
  readonly #statements: Record<'one' | 'all' | 'remove' | 'put', StatementSync>;

  constructor(path: string) {
    if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true });
    // A second simulator may write into the same file just now.
    this.#database = new DatabaseSync(path, { timeout: 10_000 });
    this.#database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = OFF;
      CREATE TABLE IF NOT EXISTS records (kind TEXT, id TEXT, record TEXT, PRIMARY KEY (kind, id));
    `);
    const prepare = (text: string) => this.#database.prepare(text);
    this.#statements = {
      one: prepare('SELECT record FROM records WHERE kind = ? AND id = ?'),
      all: prepare('SELECT record FROM records WHERE kind = ? ORDER BY rowid'),
      remove: prepare('DELETE FROM records WHERE kind = ? AND id = ?'),
      put: prepare('INSERT INTO records VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET record = excluded.record'),
    };
  }

  records<T>(kind: string): Records<T> {
    const read = (row: unknown) => JSON.parse((row as { record: string }).record) as T;
    const { one, all, remove, put } = this.#statements;
    return {
      get: (id) => {
        const row = one.get(kind, id);
        return row && read(row);
      },
      all: () => all.all(kind).map(read),
      put: (id, record) => {
        put.run(kind, id, JSON.stringify(record));
        return record;
      },
      remove: (id) => remove.run(kind, id).changes > 0,
    };
  }

  /** Gives a member to the records of a kind that lack it, as earlier versions of the simulator have left them. */
  complete(kind: string, member: string, value: string) {
    this.#database
      .prepare('UPDATE records SET record = json_insert(record, ?, ?) WHERE kind = ?')
      .run(`$.${member}`, value, kind);
  }

  clear() {
    this.#database.exec('DELETE FROM records');
  }

  close() {
    this.#database.close();
  }
}
