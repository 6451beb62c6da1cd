using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>What one kind of hit does to its target.</summary>
public abstract class InteractionPackage
{
    /// <param name="shooter">None when nobody in particular did it.</param>
    public abstract void ParseAndHandlePackage(QBWorldObjectClient target, QBPlayer? shooter, InteractionData data);
}
