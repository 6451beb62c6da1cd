namespace Pavuro.Client.Avatars;

/// <summary>An object that the player controls. It continues without input after the player has left it.</summary>
public interface ILocalObject
{
    /// <summary>Id of the world object.</summary>
    int Id { get; }

    /// <summary>Called once a frame.</summary>
    /// <returns>The remaining input for the object that carries this one.</returns>
    InputToInGameAction? Update(InputToInGameAction? interactionMap);

    /// <summary>Called in every fixed step.</summary>
    /// <inheritdoc cref="Update"/>
    IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap);
}
