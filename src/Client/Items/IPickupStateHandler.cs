namespace Pavuro.Client.Items;

/// <summary>Something to be picked up, which is there or taken as the server decides.</summary>
public interface IPickupStateHandler
{
    void HandleStateChange(PickupItemState state);
}
