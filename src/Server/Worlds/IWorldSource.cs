namespace Pavuro.Server;

/// <summary>Makes the contents of a world that is opened for the first time.</summary>
public interface IWorldSource
{
    string Name { get; }

    /// <summary>Fills a world that holds nothing but its root group.</summary>
    void Build(World world);
}
