using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Model;

/// <summary>Finds world objects by their id.</summary>
public interface IWorldObjectManager
{
    QBWorldObject GetWorldObject(int id);

    bool TryGetWorldObject(int id, [MaybeNullWhen(false)] out QBWorldObject worldObject);
}
