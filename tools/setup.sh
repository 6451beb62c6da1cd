# Sourced by the commands at the top: installs what the machine lacks where that is possible, and else says what to install.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

pavuro_missing=()
if ! command -v dotnet >/dev/null 2>&1 || ! dotnet --list-sdks 2>/dev/null | grep -q '^10\.'; then
    pavuro_missing+=(dotnet-sdk-10.0)
fi
if [ "$(uname -s)" = Linux ]; then
    # The loader's list also knows the libraries of other folders than /usr/lib.
    pavuro_libraries=$(ldconfig -p 2>/dev/null || /sbin/ldconfig -p 2>/dev/null)
    [[ $pavuro_libraries == *libGL.so.1* ]] || pavuro_missing+=(libgl1)
    [[ $pavuro_libraries == *libEGL.so.1* ]] || pavuro_missing+=(libegl1)
    [[ $pavuro_libraries == *libEGL_mesa.so.0* || $pavuro_libraries == *libEGL_nvidia.so.0* ]] || pavuro_missing+=(libegl-mesa0 libgl1-mesa-dri)
fi

if [ ${#pavuro_missing[@]} -gt 0 ] && command -v apt-get >/dev/null 2>&1 && [ "$(id -u)" -eq 0 ]; then
    echo "Installing ${pavuro_missing[*]}" >&2
    apt-get update -q >&2
    pavuro_refused=()
    for pavuro_package in "${pavuro_missing[@]}"; do
        DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "$pavuro_package" >&2 || pavuro_refused+=("$pavuro_package")
    done
    pavuro_missing=("${pavuro_refused[@]}")
fi
if [ ${#pavuro_missing[@]} -gt 0 ]; then
    echo "Something is missing: install ${pavuro_missing[*]} (or what your system calls them), then start again." >&2
    return 1
fi
