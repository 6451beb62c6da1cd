/*
 * Checks the reasons for which a new signal link or object link is refused. The constructor builds
 * one small world, and each row asks LogicObjectManager about one more link without adding it.
 * xUnit creates a new instance for each row, so rows don't affect each other.
 */
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Model.Tests;

public class LinkChecksTest
{
    /// <summary>
    /// LogicWorld numbers objects from 1 in the order they are added, so these ids must match the
    /// order of the types in the constructor. No object gets the id 9.
    /// </summary>
    const int Battery = 1, First = 2, Second = 3, Lamp = 4, Model = 5, Enabler = 6, Missing = 9;

    readonly LogicWorld world = new();

    public LinkChecksTest()
    {
        foreach (var type in (WorldObjectType[])[WorldObjectType.Battery, WorldObjectType.Negate, WorldObjectType.And,
            WorldObjectType.PointLight,
            WorldObjectType.CubeModel, WorldObjectType.ModelToggle])
            world.Add(type);
        world.Link(world.GetWorldObject(Battery), world.GetWorldObject(First));
        world.Link(world.GetWorldObject(First), world.GetWorldObject(Second));
        // Stored directly on the object, without telling the logic manager, so that the duplicate
        // row of the object link test has something to find.
        world.GetWorldObject(Enabler).AddObjectLink(new(1, Enabler, Model, true));
    }

    /// <summary>
    /// Battery leads to First and First to Second. A link from Second back to First closes a loop,
    /// and so does one from an object to itself. Battery has no input and Lamp has no output, which
    /// is refused before loops matter.
    /// </summary>
    [Theory]
    [InlineData(Battery, Second, ValidateLinkStatus.Ok)]
    [InlineData(Battery, First, ValidateLinkStatus.LinkAlreadyExists)]
    [InlineData(Second, First, ValidateLinkStatus.LoopDetected)]
    [InlineData(Second, Second, ValidateLinkStatus.LoopDetected)]
    [InlineData(First, Battery, ValidateLinkStatus.InputObjectDoesNotHaveConnector)]
    [InlineData(Lamp, First, ValidateLinkStatus.OutputObjectDoesNotHaveConnector)]
    [InlineData(Missing, First, ValidateLinkStatus.OutputObjectIsNull)]
    [InlineData(First, 0, ValidateLinkStatus.InputObjectIdIsZeroOrLess)]
    public void ValidateLink_InvalidOrLoop_ReturnsReason(int output, int input, ValidateLinkStatus expected) =>
        Assert.Equal(expected, ValidateLink(output, input, world, out _));

    [Theory]
    [InlineData(Enabler, Lamp, ValidateObjectLinkStatus.Ok)]
    [InlineData(Enabler, Model, ValidateObjectLinkStatus.ObjectConnectorContainsLinkAlready)]
    [InlineData(First, Model, ValidateObjectLinkStatus.ObjectConnectorHasNoObjectConnector)]
    [InlineData(Enabler, Missing, ValidateObjectLinkStatus.ObjectWO)]
    public void ValidateObjectLink_InvalidOrDuplicate_ReturnsReason(int connector, int target, ValidateObjectLinkStatus expected) =>
        Assert.Equal(expected, ValidateObjectLink(new(-1, connector, target, true), world, out _));
}
