/*
 * Holds advertisement settings as nested objects that can be changed after creation. The
 * constructors without parameters pass defaults on to the others, so new settings start with a
 * nested object, an app ID of 0 and an empty token.
 */
namespace Pavuro.Spare;

/// <summary>The game's settings for mobile advertisement networks.</summary>
public sealed class AndroidAdData(AndroidAdDataFyber androidAdDataFyber)
{
    public AndroidAdData() : this(new())
    {
    }

    public AndroidAdDataFyber AndroidAdDataFyber { get; set; } = androidAdDataFyber;
}

public sealed class AndroidAdDataFyber(int appId, string clientSecurityToken)
{
    public AndroidAdDataFyber() : this(0, "")
    {
    }

    public int AppId { get; set; } = appId;

    /// <summary>Secret: never log this.</summary>
    public string ClientSecurityToken { get; set; } = clientSecurityToken;
}
