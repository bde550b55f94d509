# make run · make test · make bench · make format: each installs what is missing, builds and does its job.
BUILD ?= build
CONFIGURE = cmake --preset release -B $(BUILD) $(if $(CI),-DSKYREND_WERROR=ON) >/dev/null

.PHONY: run test bench gallery listen fuzz format configure

run: configure
	@cmake --build $(BUILD) --target skyrend skyrend_world sample_game_original
	@tools/run $(BUILD) $(ARGS)

test: configure
	@cmake --build $(BUILD)
	@ctest --test-dir $(BUILD) --output-on-failure -j$$(nproc)

bench: configure
	@cmake --build $(BUILD) --target bench

# Pictures of what the renderer draws, for people to look at.
gallery: configure
	@cmake --build $(BUILD) --target gallery

# The sample game's effects and music as wave files, for people to listen to.
listen: configure
	@cmake --build $(BUILD) --target listen

fuzz: configure
	@cmake --build $(BUILD) --target fuzz

format:
	@tools/install
	@git ls-files '*.h' '*.cpp' | xargs clang-format -i

configure:
	@tools/install
	@$(CONFIGURE)
