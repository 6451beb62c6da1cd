using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>What one kind of hit does to its target.</summary>
public abstract class InteractionPackage
{
    public abstract void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer shooter, InteractionData data);
}
