namespace Pavuro.Engine;

/// <summary>Looks at the colliders that a search comes upon, in no order.</summary>
public interface IColliderVisitor
{
    /// <summary>Returns false to end the search.</summary>
    /// <param name="meaning">The collider's <see cref="Collider.Meaning"/>, at hand before the collider itself is.</param>
    bool Visit(Collider collider, object? meaning);
}
