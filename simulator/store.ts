import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { DatabaseSync, type StatementSync } from 'node:sqlite';

/** Records of one kind, in the order in which they were created. */
interface Records<T> {
  get(id: string): T | undefined;
  all(): T[];
  put(id: string, record: T): T;
  /** Returns whether the record existed. */
  remove(id: string): boolean;
}

/** The simulator's database. It stores records as JSON, by kind and id. */
export class Store {
  readonly #database: DatabaseSync;
  /** Statements are prepared only once, because the kitchen reads its appliances twice a second. */
  readonly #statements: Record<'one' | 'all' | 'remove' | 'put', StatementSync>;

  constructor(path: string) {
    if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true });
    // Wait if another simulator is writing to the same database.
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

  /** Adds a member to records that lack it. Earlier versions of the simulator stored them without it. */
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
