/*
 * Holds the visual object that QBExplosives passes to its culling setup.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of explosives.</summary>
public sealed class QBExplosivesObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;
}
