namespace Pavuro.Server;

/// <summary>
/// The tables of one module in the file that all worlds share. Nothing else reads or writes them. Can be used on any thread.
/// </summary>
public abstract class Store(TableMigrations tables)
{
    internal TableMigrations Tables { get; } = tables;
}
