namespace Pavuro.Engine;

/// <summary>Looks at the colliders that a search comes upon, in no order.</summary>
public interface IColliderVisitor
{
    /// <summary>Returns false to end the search.</summary>
    bool Visit(Collider collider);
}
