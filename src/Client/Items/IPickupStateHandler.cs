namespace Pavuro.Client.Items;

/// <summary>An item to pick up. The server decides whether it is available.</summary>
public interface IPickupStateHandler
{
    void HandleStateChange(PickupItemState state);
}
