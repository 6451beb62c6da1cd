namespace Pavuro.Client.World;

/// <summary>Says whether a thing of the game can be taken now, and shows it.</summary>
public sealed class WorldObjectEnableController : Component
{
    [Setting] EnableState enableState = EnableState.Enable;

    /// <summary>Changes the look of the models; without one only the state changes.</summary>
    public GreyOutObjectScript? GreyOutObjectScript { get; set; }

    public EnableState EnableState
    {
        get => enableState;
        set
        {
            if (enableState == value)
                return;
            enableState = value;
            switch (value)
            {
                case EnableState.DisableAndHide:
                    GreyOutObjectScript.OrNone()?.Hide();
                    break;
                case EnableState.DisableAndGreyOut:
                    GreyOutObjectScript.OrNone()?.GreyOut();
                    break;
                case EnableState.Enable:
                    GreyOutObjectScript.OrNone()?.GreyIn();
                    break;
            }
        }
    }
}

/// <summary>Whether a thing can be taken, and what is seen of it when it can't.</summary>
public enum EnableState
{
    DisableAndHide = 0,
    DisableAndGreyOut = 1,
    Enable = 2,
}
