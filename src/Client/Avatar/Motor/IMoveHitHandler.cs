using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatar;

/// <summary>Is told of whatever a body touches on its way.</summary>
public interface IMoveHitHandler
{
    void HandleMoveHit(QBControllerColliderHit moveHit);
}
