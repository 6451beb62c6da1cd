using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>The parts of what lies in the world to be picked up.</summary>
public sealed class QBPickupItemBaseObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource? AudioSource { get; set; }

    public GreyOutObjectScript PickupItem { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
