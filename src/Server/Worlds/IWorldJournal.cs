using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Writes down what changes in a world.</summary>
public interface IWorldJournal
{
    void Changed(QBWorldObject worldObject);

    void Removed(QBWorldObject worldObject);

    void Changed(QBPrototype prototype);

    /// <summary>A change of cubes, in the form in which it travels.</summary>
    void Changed(QBPrototype prototype, byte[] delta);

    void Removed(QBPrototype prototype);

    void Changed(Link link);

    void Removed(Link link);

    void Changed(ObjectLink link);

    void Removed(ObjectLink link);
}
