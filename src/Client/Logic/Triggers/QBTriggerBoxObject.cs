/*
 * Holds the parts of a trigger box; QBTriggerBox takes its event volume from here.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

public sealed class QBTriggerBoxObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}
