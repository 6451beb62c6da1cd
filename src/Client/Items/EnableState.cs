namespace Pavuro.Client.Items;

/// <summary>Whether a thing can be taken, and what is seen of it when it can't.</summary>
public enum EnableState
{
    DisableAndHide = 0,
    DisableAndGreyOut = 1,
    Enable = 2,
}
