# Sourced by the commands in the root folder: installs missing packages if possible, or else prints what to install.
# `build PROJECT` then builds a project if its files have changed.
# On macOS this runs in bash 3.2, where an empty array counts as an unset variable and ends the script. So lists are strings.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

# The package of the ICU library, whose name contains its version. The development package has the same name everywhere.
pavuro_icu() {
    local package
    package=$(apt-cache pkgnames libicu 2>/dev/null | grep -xE 'libicu[0-9]+' | sort -V | tail -n 1)
    echo "${package:-libicu-dev}"
}

pavuro_missing= pavuro_libraries=
pavuro_sdks=$(dotnet --list-sdks 2>/dev/null)
if ! grep -q '^10\.' <<<"$pavuro_sdks"; then
    pavuro_missing+=" dotnet-sdk-10.0"
fi
if [ "$(uname -s)" = Linux ]; then
    # The loader's cache also lists libraries outside /usr/lib.
    pavuro_libraries=$(ldconfig -p 2>/dev/null || /sbin/ldconfig -p 2>/dev/null)
    [[ $pavuro_libraries == *libGL.so.1* ]] || pavuro_missing+=" libgl1"
    [[ $pavuro_libraries == *libEGL.so.1* ]] || pavuro_missing+=" libegl1"
    [[ $pavuro_libraries == *libicuuc.so.* ]] || pavuro_missing+=" $(pavuro_icu)"
    [[ $pavuro_libraries == *libEGL_mesa.so.0* || $pavuro_libraries == *libEGL_nvidia.so.0* ]] || pavuro_missing+=" libegl-mesa0 libgl1-mesa-dri"
fi

# Installs packages if possible, or else prints what to install.
provide() {
    local package refused=
    [ $# -gt 0 ] || return 0
    if command -v apt-get >/dev/null 2>&1 && [ "$(id -u)" -eq 0 ]; then
        echo "Installing $*" >&2
        apt-get update -q >&2
        for package in "$@"; do
            DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "$package" >&2 || refused+=" $package"
        done
        set -- $refused
        [ $# -gt 0 ] || return 0
    fi
    if command -v apt-get >/dev/null 2>&1 && [ "$(id -u)" -ne 0 ]; then
        echo "Something is missing. Install it with: sudo apt-get install $*" >&2
    else
        echo "Something is missing: install $* (or what your system calls them), then start again." >&2
    fi
    [[ " $* " != *" dotnet-sdk-10.0 "* ]] || echo "If your system has no package for the .NET 10 SDK, see https://dot.net" >&2
    return 1
}
provide $pavuro_missing || return 1

# For scripts that play in a real window: a virtual screen, and libraries to simulate input.
provide_screen() {
    local missing=
    command -v Xvfb >/dev/null 2>&1 || missing+=" xvfb"
    [[ $pavuro_libraries == *libXtst.so.6* ]] || missing+=" libxtst6"
    [[ $pavuro_libraries == *libXi.so.6* ]] || missing+=" libxi6"
    provide $missing
}

pavuro_files() { find . \( -name .git -o -name bin -o -name obj -o -name out \) -prune -o -type f "$@" -print; }

# Prints an output file or folder of earlier builds that this user can't replace.
pavuro_locked() {
    local path
    [ "$(id -u)" -eq 0 ] || find . -name .git -prune -o \( -name bin -o -name obj -o -path '*/bin/*' -o -path '*/obj/*' \) \
        ! -user "$(id -u)" -print 2>/dev/null | while read -r path; do [ -w "$path" ] || { echo "$path"; break; }; done
}

# Only one build at a time per checkout, because two would write the same files. This needs `flock`. Build servers keep running afterwards,
# so they must not inherit the lock.
build() (
    flock -w 3 9 2>/dev/null
    # The exit code is 1 after a timeout, and different if there is no `flock`.
    [ $? -ne 1 ] || { echo "Another build is running here. Waiting for it to finish." >&2; flock 9; }
    build_now "$@" 9<&-
) 9<"$(dirname "${BASH_SOURCE[0]}")/.."

# Prints nothing unless there is an error. Packages are only restored when a project file has changed.
# Does nothing if no file was saved, added or deleted since the last build.
# Code style warnings are errors only if the whole solution is built, as for the tests.
build_now() {
    local project=$1 root state known restored built files output listed options=
    root="$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)"
    state=$(cd "$root" && { cat global.json ./*.props ./*.slnx ./*/*.props ./*/*/*.csproj; echo "$pavuro_sdks"; } | cksum)
    known="$root/obj/$(basename "$project").restored"
    # Each user has their own packages.
    restored="$state ${NUGET_PACKAGES:-${HOME-}}"
    built="$root/$project/bin/built"
    [ -f "$root/$project" ] && built="$root/obj/$(basename "$project").built"
    files=$(cd "$root" && { git --git-dir=.git rev-parse HEAD 2>/dev/null; pavuro_files; } | cksum)
    [ "$(cat "$built" 2>/dev/null)" = "$state $files" ] && [ -z "$(cd "$root" && pavuro_files -newer "$built")" ] && return
    if ! mkdir -p "$root/obj" 2>/dev/null || [ -n "$(cd "$root" && pavuro_locked)" ]; then
        echo "Another user has built here, as \`sudo ./play\` does. Run this once, then start again: sudo chown -R $(id -u) \"$root\"" >&2
        return 1
    fi
    touch "$known.begun"
    if [ -f "$root/$project" ]; then
        options=-p:IsTidy=true
        # Deletes assemblies that were built with warnings, so that they are compiled again.
        for listed in $(cd "$root" && grep -l '"level": "warning"' {src,tools}/*/obj/Release/*/warnings.sarif 2>/dev/null); do
            rm -f "$root/$(dirname "$listed")"/*.dll
        done
    fi
    if [ "$(cat "$known" 2>/dev/null)" != "$restored" ] || ! output=$(dotnet build "$root/$project" -c Release -v quiet --nologo --no-restore -graph -m:2 $options); then
        # NETSDK errors are caused by packages, which may have been deleted, not by our code.
        [[ -z ${output-} || $output == *NETSDK* ]] || { echo "$output" >&2; return 1; }
        echo "Building. The first time that takes a minute or two." >&2
        # The ahead-of-time compiler. It is optional, but the game starts faster with it.
        dotnet restore "$root/tools/Crossgen" -v quiet >/dev/null 2>&1
        output=$(dotnet build "$root/$project" -c Release -v quiet --nologo $options) || { echo "$output" >&2; return 1; }
        echo "$restored" >"$known"
    fi
    if [ -d "$(dirname "$built")" ]; then
        # Files that were saved during the build have to be newer than this one.
        echo "$state $files" >"$built" && touch -r "$known.begun" "$built"
    fi
}
