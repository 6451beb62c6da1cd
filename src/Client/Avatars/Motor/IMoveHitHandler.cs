using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>Receives the contacts of a moving body.</summary>
public interface IMoveHitHandler
{
    void HandleMoveHit(QBControllerColliderHit moveHit);
}
