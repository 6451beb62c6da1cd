using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Whoever can hold an item and use it: an avatar, or a vehicle's seat. So far only where it aims.</summary>
public abstract class QBPickupOwner : QBComponent
{
    public Vector3 LookOrigin { get; private set; } = Vector3.One;

    public Vector3 LookDirection { get; private set; } = Vector3.One;

    public void SetLineOfFire(Vector3 origin, Vector3 direction) => (LookOrigin, LookDirection) = (origin, direction);
}
