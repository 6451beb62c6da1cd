/*
 * Defines two item templates whose gear has an empty mesh, so neither draws a model of its own.
 * Hand only needs its component, while CarriedThing also makes a point in front of the hands for a
 * carried model.
 */
using Pavuro.Client.Goals;
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>An empty hand, without a model.</summary>
sealed class Hand : ItemTemplate
{
    protected override Gear Gear { get; } = new(new Mesh(), new(0, 0, 0.3f));

    protected override PickupItem Hold() => new SceneObject(nameof(Hand)).Add(new PickupItemHand());
}

/// <summary>Shows the model that the player carries.</summary>
sealed class CarriedThing : ItemTemplate
{
    protected override Gear Gear { get; } = new(new Mesh(), new(0, 0, 0.3f));

    protected override PickupItem Hold()
    {
        var place = new SceneObject("CubeModelAttachPoint").At(0, 0.1f, 0.5f);
        var item = Held(new PickupItemCollectTheItem { CubeModelAttachPoint = place });
        // The component only refers to this point. As a child of the item, it also moves along
        // with it.
        item.Object.Children.Add(place);
        return item;
    }
}
