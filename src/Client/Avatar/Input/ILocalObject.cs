namespace Pavuro.Client.Avatar;

/// <summary>Something that the player steers. What he has left goes on without his input.</summary>
public interface ILocalObject
{
    /// <summary>Of the world object.</summary>
    int Id { get; }

    /// <summary>Once a frame.</summary>
    /// <returns>What is left for whatever carries this.</returns>
    InputToInGameAction? Update(InputToInGameAction? interactionMap);

    /// <summary>In every fixed step.</summary>
    /// <inheritdoc cref="Update"/>
    IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap);
}
