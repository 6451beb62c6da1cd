namespace Pavuro.Server;

/// <summary>What an area keeps in the file that all worlds share. Nobody else reads or writes its tables. Any thread may use it.</summary>
public abstract class Store(Tables tables)
{
    internal Tables Tables { get; } = tables;
}
