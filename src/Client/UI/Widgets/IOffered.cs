namespace Pavuro.Client.UI;

/// <summary>Sits on a button of the menu over the paused game that leads somewhere only at times. Otherwise it leaves no gap.</summary>
public interface IOffered
{
    bool IsOffered { get; }
}
