namespace Pavuro.Client.World;

/// <summary>Somebody begins to reshape a cube model, or has finished.</summary>
public sealed class EditStateEventArgs(bool beingEdited) : EventArgs
{
    public bool BeingEdited => beingEdited;
}
