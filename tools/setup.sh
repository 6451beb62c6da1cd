# Sourced by the commands at the top: makes sure that the .NET SDK is there.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
if ! command -v dotnet >/dev/null 2>&1; then
    echo "The .NET 10 SDK is missing: install the package dotnet-sdk-10.0, then start again." >&2
    return 1
fi
