using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>What one kind of hit does to its target.</summary>
public abstract class InteractionPackage
{
    public abstract void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer shooter, InteractionData data);
}
